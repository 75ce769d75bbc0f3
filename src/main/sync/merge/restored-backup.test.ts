import { createBackup, restoreBackup } from '@main/backup/backups'
import { describe, expect, it } from 'vitest'
import { adoptPreparedSnapshot } from '../pull/install-snapshot'
import { recordRestoreForSync } from '../state/database-replaced'
import { readChapter, writeChapter } from '../testing/chapters'
import { publish, pull } from '../testing/computers'
import { syncedPairPerTest } from '../testing/synced-pair'

const { on } = syncedPairPerTest()

const GOOD = ['a: The tide went out.', 'b: Gulls rose.', 'c: Night fell.']
const SPOILT = ['a: asdf', 'b: Gulls rose.', 'c: Night fell.']

/** Attic spoils a chapter, Boat gets it and writes elsewhere, and Attic goes back to before. */
async function restoreOnAttic() {
  const backup = await createBackup('Before', '1', { kind: 'manual' })
  await writeChapter('Ebb', ...SPOILT)
  await publish()
  on('Boat')
  await pull()
  await writeChapter('Flood', 'a: Written on the boat.')
  await publish()
  on('Attic')
  await restoreBackup(backup.id, '1', recordRestoreForSync)
}

async function loadInTurns(...names: string[]) {
  for (const name of names) {
    on(name)
    expect((await pull()).status).toMatch(/installed|none|adopted-reference/)
  }
}

describe('a chapter that was restored from a backup, while the other computer wrote elsewhere', () => {
  const expectOnBoth = (...lines: string[]) => {
    for (const name of ['Attic', 'Boat']) {
      on(name)
      expect(readChapter('Ebb')).toEqual(lines)
      expect(readChapter('Flood')).toEqual(['a: Written on the boat.'])
    }
  }

  it.each([
    ['the other computer', ['Boat', 'Attic']],
    ['this computer', ['Attic', 'Boat']],
  ])('stays restored when %s loads first', async (_, order) => {
    await restoreOnAttic()
    await publish()
    await loadInTurns(...order)
    expectOnBoth(...GOOD)
  })

  it('stays restored when both load at once', async () => {
    await restoreOnAttic()
    await publish()
    on('Boat')
    const onBoat = await pull({ installs: false })
    await loadInTurns('Attic')
    on('Boat')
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
    await writeChapter('Ebb', ...GOOD.slice(0, 2), 'c: Night fell at last.')
    await publish()
    await loadInTurns(...order)
    expectOnBoth(...GOOD.slice(0, 2), 'c: Night fell at last.')
  })
})
