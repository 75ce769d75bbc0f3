/*
 * Plays out sync rounds between simulated computers and checks what the chapter "Ebb" reads after
 * Attic has gone back to a backup. A call to on() makes one computer current, and the writes,
 * loads and reads that follow act on that one, so the order of these calls is the scenario itself.
 * Most scenarios spoil the chapter, let the others load or edit it, restore it on Attic and then
 * load in turns until the computers are compared. The chapter "Flood" serves as the edit elsewhere
 * that makes two histories diverge without touching "Ebb".
 */
import { createBackup, restoreBackup } from '@main/backup/backups'
import { describe, expect, it } from 'vitest'
import { adoptPreparedSnapshot } from '../pull/install-snapshot'
import { pullWorkspace } from '../pull/pull-pass'
import { recordRestoreForSync } from '../state/database-replaced'
import { linesOf, query, readChapter, writeChapter } from '../testing/chapters'
import { publish, pull } from '../testing/computers'
import { syncedPairPerTest } from '../testing/synced-pair'
import { listSyncConflicts } from './sync-conflicts'

const { on } = syncedPairPerTest()

/**
 * The two texts differ in paragraph a alone. An "asdf" in a result therefore means that the
 * replaced text won, while b and c show whose later edits were kept.
 */
const GOOD = ['a: The tide went out.', 'b: Gulls rose.', 'c: Night fell.']
const SPOILT = ['a: asdf', 'b: Gulls rose.', 'c: Night fell.']

/** Attic spoils a chapter, Boat gets it and writes elsewhere, and Attic goes back to before. */
async function restoreOnAttic() {
  // Taken before the chapter is spoilt, so the backup holds GOOD. No on() comes first: a test
  // starts out on Attic.
  const backup = await createBackup('Before', '1', { kind: 'manual' })
  await writeChapter('Ebb', ...SPOILT)
  await publish()
  on('Boat')
  await pull()
  await writeChapter('Flood', 'a: Written on the boat.')
  await publish()
  on('Attic')
  // Publishing is left to the callers, because one of them writes more into the chapter before
  // anything goes out.
  await restoreBackup(backup.id, '1', recordRestoreForSync)
}

/**
 * The last computer named stays current, and callers rely on it: after a turn that ends with
 * Attic, a restore that follows at once runs there.
 */
async function loadInTurns(...names: string[]) {
  for (const name of names) {
    on(name)
    // A turn that finds nothing new ("none") passes too, since an earlier turn may already have
    // brought everything.
    expect((await pull()).status).toMatch(/installed|none|adopted-reference/)
  }
}

describe('a chapter that was restored from a backup, while the other computer wrote elsewhere', () => {
  // "Flood" is checked as well, so a restore that wins by throwing away Boat's separate work would
  // fail here.
  const expectOnBoth = (...lines: string[]) => {
    for (const name of ['Attic', 'Boat']) {
      on(name)
      expect(readChapter('Ebb')).toEqual(lines)
      expect(readChapter('Flood')).toEqual(['a: Written on the boat.'])
    }
  }

  // Either computer may be the first to meet the other's history, and both orders have to end in
  // the same text.
  it.each([
    ['the other computer', ['Boat', 'Attic']],
    ['this computer', ['Attic', 'Boat']],
  ])('stays restored when %s loads first', async (_, order) => {
    await restoreOnAttic()
    await publish()
    await loadInTurns(...order)
    expectOnBoth(...GOOD)
  })

  it('waits on the other computer until its writer has read of it', async () => {
    await restoreOnAttic()
    await publish()
    on('Boat')
    // Installing is allowed, yet the pull stops at "ready": the restored version is prepared and
    // chosen, while the open chapter still reads SPOILT.
    const outcome = await pullWorkspace({ canInstall: () => true, prepared: null })
    expect(outcome).toMatchObject({ status: 'ready', chosen: { device: 'Attic' } })
    expect(readChapter('Ebb')).toEqual(SPOILT)
  })

  it('stays restored when both load at once', async () => {
    await restoreOnAttic()
    await publish()
    on('Boat')
    // Boat prepares its result now and adopts it only after Attic has loaded, so neither computer
    // has seen what the other made of the two histories.
    const onBoat = await pull({ installs: false })
    await loadInTurns('Attic')
    on('Boat')
    // Besides failing early, the check narrows the type, so that the prepared snapshot can be read
    // below.
    if (onBoat.status !== 'ready') throw new Error(onBoat.status)
    await adoptPreparedSnapshot(onBoat.prepared)
    await loadInTurns('Attic', 'Boat', 'Attic')
    expectOnBoth(...GOOD)
  })

  it.each([
    ['Boat', 'Attic'],
    ['Attic', 'Boat'],
  ])('keeps what was written into it afterwards when %s loads first', async (...order) => {
    await restoreOnAttic()
    // Written before the publish, so the others receive the restore and the new paragraph c
    // together.
    await writeChapter('Ebb', ...GOOD.slice(0, 2), 'c: Night fell at last.')
    await publish()
    await loadInTurns(...order)
    expectOnBoth(...GOOD.slice(0, 2), 'c: Night fell at last.')
  })
})

/** On the first of three computers that hold the same. */
async function backUpAmongThree() {
  // Cabin loads before the backup is made, so its later edits start from the common text. The
  // function ends on Attic, where its callers go on writing without another on().
  on('Cabin')
  await pull()
  on('Attic')
  return createBackup('Before', '1', { kind: 'manual' })
}

it('keeps a chapter restored when a third computer brings the old text back with its history', async () => {
  const backup = await backUpAmongThree()
  await writeChapter('Ebb', ...SPOILT)
  await publish()
  await loadInTurns('Boat')
  on('Cabin')
  // Cabin has not loaded SPOILT yet. Its edit of c starts from the good text, and the load that
  // follows has to join the two.
  await writeChapter('Ebb', ...GOOD.slice(0, 2), 'c: Written in the cabin.')
  await loadInTurns('Cabin', 'Attic')
  await restoreBackup(backup.id, '1', recordRestoreForSync)
  await publish()
  on('Cabin')
  await writeChapter('Flood', 'a: Written in the cabin.')
  await publish()
  await loadInTurns('Attic')
  on('Boat')
  // Boat still holds SPOILT from its earlier load, so only b is a change of its own. Its "asdf" is
  // merely carried along and must not beat the restored a. Cabin's c, written before the restore,
  // is expected to be gone as well.
  await writeChapter('Ebb', 'a: asdf', 'b: Written on the boat.', 'c: Night fell.')
  await publish()
  await loadInTurns('Attic', 'Boat', 'Cabin')
  for (const name of ['Attic', 'Boat', 'Cabin']) {
    on(name)
    expect(readChapter('Ebb')).toEqual([
      'a: The tide went out.',
      'b: Written on the boat.',
      GOOD[2],
    ])
  }
})

it('keeps a chapter restored when a third computer had merged the merge that brought the old text', async () => {
  const backup = await backUpAmongThree()
  // An edit elsewhere on Attic, so that loading Boat's text has to join two histories.
  await writeChapter('Flood', 'a: Written in the attic.')
  on('Boat')
  await writeChapter('Ebb', ...SPOILT)
  await publish()
  await loadInTurns('Cabin')
  // Cabin does not publish this before Attic loads and restores. The restore therefore does not
  // undo it, and c is expected to survive.
  await writeChapter('Ebb', ...SPOILT.slice(0, 2), 'c: Written in the cabin.')
  await loadInTurns('Attic', 'Cabin')
  on('Attic')
  await restoreBackup(backup.id, '1', recordRestoreForSync)
  await publish()
  await loadInTurns('Attic', 'Boat', 'Cabin')
  for (const name of ['Attic', 'Boat', 'Cabin']) {
    on(name)
    expect(readChapter('Ebb')).toEqual([...GOOD.slice(0, 2), 'c: Written in the cabin.'])
  }
})

it('keeps a chapter restored when others merged the old text, and this computer met one who had not', async () => {
  const backup = await backUpAmongThree()
  await writeChapter('Ebb', ...SPOILT)
  await publish()
  on('Boat')
  await writeChapter('Ebb', ...GOOD.slice(0, 2), 'c: Written on the boat.')
  // Prepared while SPOILT is what Attic has published, and adopted only after Attic went back, so
  // Boat brings the old text up again late.
  const onBoat = await pull({ installs: false })
  if (onBoat.status !== 'ready') throw new Error(onBoat.status)
  on('Cabin')
  // Cabin publishes without having loaded SPOILT, so the first computer that Attic meets after its
  // restore knows nothing of the replaced text.
  await writeChapter('Flood', 'a: Written in the cabin.')
  await publish()
  on('Attic')
  await restoreBackup(backup.id, '1', recordRestoreForSync)
  await loadInTurns('Attic')
  on('Boat')
  await adoptPreparedSnapshot(onBoat.prepared)
  await loadInTurns('Cabin', 'Attic', 'Boat', 'Cabin')
  for (const name of ['Attic', 'Boat', 'Cabin']) {
    on(name)
    expect(readChapter('Ebb')).toEqual([...GOOD.slice(0, 2), 'c: Written on the boat.'])
  }
})

it('goes on asking about a conflict that came after the backup', async () => {
  await writeChapter('Ebb', 'a: Written in the attic.')
  const backup = await createBackup('Before', '1', { kind: 'manual' })
  on('Boat')
  await writeChapter('Ebb', 'a: Written on the boat.')
  await publish()
  await loadInTurns('Attic')
  // Branch numbers belong to a single database, and the list is compared after a restore and again
  // on Boat, so they are left out.
  const readConflicts = () => listSyncConflicts()?.map(({ branchId, ...conflict }) => conflict)
  const conflicts = readConflicts()
  expect(conflicts).toHaveLength(1)
  await restoreBackup(backup.id, '1', recordRestoreForSync)
  // The backup is older than the conflict, so the list stays equal only if the conflicting branch
  // is carried over into the restored database.
  expect(readConflicts()).toEqual(conflicts)
  await publish()
  await loadInTurns('Boat')
  expect(readChapter('Ebb')).toEqual(['a: Written in the attic.'])
  expect(readConflicts()).toEqual(conflicts)
})

describe('a chapter that was restored from a backup, while the other computer wrote in it', () => {
  // Writes on whichever computer is current. It reaches Boat because mergeOnAttic switches there
  // before it calls onBoat, which is also why the edits are passed as functions.
  const writeOnBoat = (...lines: string[]) => writeChapter('Ebb', ...lines)
  const readConflicts = () =>
    (listSyncConflicts() ?? []).flatMap(({ branchId }) =>
      linesOf(query<string>('SELECT description FROM document_branches WHERE id = ?', branchId)[0]),
    )

  /** Attic has merged what Boat wrote into the restored chapter, and Boat has written elsewhere. */
  async function mergeOnAttic(onBoat: () => Promise<unknown>) {
    const backup = await createBackup('Before', '1', { kind: 'manual' })
    await writeChapter('Ebb', ...SPOILT)
    await publish()
    on('Boat')
    await pull()
    await onBoat()
    await publish()
    on('Attic')
    await restoreBackup(backup.id, '1', recordRestoreForSync)
    await publish()
    await loadInTurns('Attic')
    on('Boat')
    // Boat has not loaded Attic's merge yet, so this edit makes the two diverge once more.
    await writeChapter('Flood', 'a: Written on the boat.')
    await publish()
  }

  const orders = [
    ['Boat', 'Attic'],
    ['Attic', 'Boat'],
  ]

  it.each(orders)('shows both texts of a paragraph when %s loads first', async (...order) => {
    // Paragraph a was "asdf" for both. Attic went back to "The tide went out." and Boat went on to
    // "asdf jkl", so both sides changed it and neither text may vanish.
    await mergeOnAttic(() => writeOnBoat('a: asdf jkl', ...GOOD.slice(1)))
    await loadInTurns(...order)
    for (const name of order) {
      on(name)
      const [first] = readChapter('Ebb')
      const asked = readConflicts().filter(line => line.startsWith('a:'))
      // Either text may stand in the chapter while the other waits on the branch. Sorting makes
      // the check independent of which; the capital T sorts before the small a.
      expect([first, ...asked].sort()).toEqual(['a: The tide went out.', 'a: asdf jkl'])
    }
  })

  it.each([
    {
      did: 'wrote another paragraph',
      onBoat: () => writeOnBoat(...SPOILT.slice(0, 2), 'c: Written on the boat.'),
      lines: [...GOOD.slice(0, 2), 'c: Written on the boat.'],
    },
    {
      did: 'took its own words back',
      // Boat ends with the very text it started from. It has newer revisions but no change to set
      // against the restored text, so GOOD is expected without a question.
      onBoat: () => writeOnBoat('a: asdf jkl', ...GOOD.slice(1)).then(() => writeOnBoat(...SPOILT)),
      lines: GOOD,
    },
  ])('stays restored when the other one $did', async ({ onBoat, lines }) => {
    await mergeOnAttic(onBoat)
    await loadInTurns('Boat', 'Attic')
    for (const name of ['Boat', 'Attic']) {
      on(name)
      expect(readChapter('Ebb')).toEqual(lines)
      expect(readConflicts()).toEqual([])
    }
  })
})
