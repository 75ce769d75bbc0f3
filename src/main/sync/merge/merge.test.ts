/*
 * Runs whole merges between computers called Attic, Boat and Cabin, each with its own database,
 * and checks what the writer finds afterwards. Most tests give diverge one callback for Boat and
 * one for Attic, look at the outcome on Attic, and then let Boat follow to see that both end
 * alike. The computer chosen last with on() is the one that queries, edits and pulls act on, so
 * the order of those calls matters. Tests of crossed merges stop between preparing a snapshot and
 * installing it. The last two call single helpers directly.
 */
import { renameSync } from 'node:fs'
import { join } from 'node:path'
import { deleteConcept } from '@main/api/concept/change-concept'
import { addConceptImage } from '@main/api/concept/concept-images'
import { refreshMentions } from '@main/api/derived-data/refresh-mentions'
import { getEntityEditorRecoveries } from '@main/api/editor-save/project-recoveries'
import { beginEditorRecoverySession } from '@main/api/editor-save/recovery-copies'
import { saveEditorContentWithRecovery } from '@main/api/editor-save/save-editor-content'
import { createFolder } from '@main/api/folder/create-folder'
import { importSegment } from '@main/api/import/import-document'
import { addEntityLabel, removeEntityLabel } from '@main/api/label/assign-labels'
import { createLabel } from '@main/api/label/change-labels'
import { deleteSegment, renameSegment } from '@main/api/segment/change-segment'
import { updateSegmentContent } from '@main/api/segment/save-segment-content'
import { addSegmentImage } from '@main/api/segment/segment-images'
import { permanentlyDeleteItem } from '@main/api/trash/delete-item-permanently'
import { restoreDeletedItem } from '@main/api/trash/restore-item'
import { moveFileTreeItem } from '@main/api/tree/move-file-tree-item'
import { createBackup, listBackups, restoreBackup } from '@main/backup/backups'
import { getDb, getSqliteConnection } from '@main/db/database'
import { UNFINISHED } from '@main/db/live-rows'
import { READ_ONLY, withSqliteDatabase } from '@main/db/open-database'
import { insertConcept, insertImage, insertProject } from '@main/db/testing/rows'
import {
  createDocumentBranch,
  deleteDocumentBranch,
  makeDocumentBranchPrimary,
} from '@main/document-history/change-branches'
import { readRevision } from '@main/document-history/read-revision'
import { doc, node, paragraph, text, title, withAttrs } from '@shared/content/testing/documents'
import type { SyncVersionChoice } from '@shared/sync/sync-status'
import { describe, expect, it } from 'vitest'
import { publishWorkspaceSnapshot } from '../publish/publish-pass'
import { chooseSyncVersion } from '../pull/choose-version'
import { adoptPreparedSnapshot } from '../pull/install-snapshot'
import { pullWorkspace } from '../pull/pull-pass'
import { recordRestoreForSync } from '../state/database-replaced'
import {
  addChapter,
  chapterId,
  linesOf,
  listChapters,
  query,
  readChapter,
  saveBlocks,
  toBlock,
  writeChapter,
} from '../testing/chapters'
import {
  listSnapshotFiles,
  publish,
  pull,
  readMedia,
  rewriteManifest,
  snapshotFile,
  writeMedia,
} from '../testing/computers'
import { syncedPairPerTest } from '../testing/synced-pair'
import { breakParentLoops } from './break-parent-loops'
import { remapRichContent } from './id-maps'
import { dismissSyncConflict, listSyncConflicts } from './sync-conflicts'

const { on, diverge, expectBoatToFollow } = syncedPairPerTest()

/**
 * Goes past the app's own write functions, so a test can set one column or delete one row and
 * nothing else.
 */
const run = (sql: string) => void getSqliteConnection().exec(sql)

/**
 * Serves as the harmless edit elsewhere in many tests, and as one half of a conflict where Boat
 * writes in Flood, too.
 */
const editFlood = () => writeChapter('Flood', 'a: Written in the attic.')

/**
 * Attic gets a text of Boat that conflicts with its own. Returns the same snapshot of Boat as Cabin has prepared it,
 * after writing in a chapter.
 */
async function meetBoatInAtticAndCabin(chapterOfCabin: string) {
  // Cabin has to pull first, or its later work would not start from the state that the others
  // share.
  on('Cabin')
  await pull()
  on('Boat')
  await writeChapter('Flood', 'a: Written on the boat.')
  await publish()
  on('Cabin')
  await writeChapter(chapterOfCabin, 'a: Written in the cabin.')
  // Cabin writes before this pull, so the prepared snapshot is a merge with its own work. It is
  // held back here, and callers install it later, when Attic has already gone on.
  const seen = await pull({ installs: false })
  if (seen.status !== 'ready') throw new Error(seen.status)
  on('Attic')
  await editFlood()
  await pull()
  return seen.prepared
}

/**
 * Reads the revisions of all documents and branches, so a text is found here even if no chapter
 * shows it any longer.
 */
const allRevisionLines = () =>
  query<number>('SELECT id FROM document_revisions').flatMap(id =>
    linesOf(readRevision(getDb(), id).content),
  )

it('merges edits to different paragraphs, with the words written on both', async () => {
  const outcome = await diverge(
    () => writeChapter('Ebb', 'a: The tide ran far out.', 'b: Gulls rose.', 'c: Night fell.'),
    () => writeChapter('Ebb', 'a: The tide went out.', 'b: Gulls rose.', 'c: Night fell at last.'),
  )
  expect(outcome).toMatchObject({ status: 'installed' })
  await expectBoatToFollow()
  expect(readChapter('Ebb')).toEqual([
    'a: The tide ran far out.',
    'b: Gulls rose.',
    'c: Night fell at last.',
  ])
  expect(listSyncConflicts()).toEqual([])
  // The branch that carried Boat's text is in the trash again, because the merged text contains
  // all of it.
  expect(query('SELECT name FROM document_branches WHERE deleted_at')).toEqual(['Boat'])
  const [total] = query('SELECT sum(word_count) FROM segments')
  expect(query('SELECT total_words FROM project_word_count_totals WHERE NOT is_stale')).toEqual([
    total,
  ])
  // Boat's sentence grew from four words to five and Attic's from two to four. Newest first that
  // is 1, then 2: Boat's event was copied in behind Attic's own, and the merge itself added none.
  expect(query('SELECT net_words FROM word_count_events ORDER BY id DESC LIMIT 2')).toEqual([1, 2])
  expect(query('SELECT sum(words_written) FROM daily_writing_stats')).toEqual(
    query('SELECT sum(net_words) FROM word_count_events'),
  )
})

it('keeps both texts of a paragraph that both changed', async () => {
  await diverge(() => writeChapter('Flood', 'a: Written on the boat.'), editFlood)
  const [conflict] = listSyncConflicts() ?? []
  expect(conflict).toMatchObject({ title: 'Flood', branchName: 'Boat', device: 'Boat' })
  // Dismissing hides the question on this computer and leaves the branch alone, so the same
  // conflict is listed again once Boat has followed.
  dismissSyncConflict(conflict!.branchId)
  expect(listSyncConflicts()).toEqual([])
  await expectBoatToFollow()
  expect(readChapter('Flood')).toEqual(['a: Written in the attic.'])
  expect(listSyncConflicts()).toEqual([conflict])
  const branches = query<string>(
    'SELECT description FROM document_branches WHERE NOT is_primary AND deleted_at IS NULL',
  )
  // The text that lost its place is still there in full, as a branch that is neither primary nor
  // deleted.
  expect(branches.map(linesOf)).toEqual([['a: Written on the boat.']])
})

it('asks again about a conflict when a backup from before its answer is restored', async () => {
  await diverge(() => writeChapter('Flood', 'a: Written on the boat.'), editFlood)
  const [conflict] = listSyncConflicts() ?? []
  const { id: backup } = await createBackup('Before the answer', '1', { kind: 'manual' })
  // The head of the other branch is what an answer names as the text it took into account.
  const mergedHeadId = query<number>(
    'SELECT head_id FROM document_branches WHERE id = ?',
    conflict!.branchId,
  )[0]!
  const document = doc(paragraph('Written on both.'))
  await updateSegmentContent(conflict!.ownerId, { document, origin: { mergedHeadId } })
  dismissSyncConflict(conflict!.branchId)
  expect(listSyncConflicts()).toEqual([])
  // The backup knows neither the answer nor the dismissal. Both must go with the restored
  // database, or the conflict would stay hidden although it is open again.
  await restoreBackup(backup, '1', recordRestoreForSync)
  expect(listSyncConflicts()).toEqual([conflict])
})

it.each<[string, () => unknown]>([
  ['trashed', () => deleteSegment(chapterId('Ebb'))],
  [
    'taken back',
    () => writeChapter('Ebb', 'a: The tide went out.', 'b: Gulls rose.', 'c: Night fell.'),
  ],
])('keeps in the history an edit that was %s on the other computer', async (_, undo) => {
  // After the undo the chapter looks as if Boat had done nothing, or is in the trash. The line
  // then exists in a revision only, which the merge has to bring along. Attic writes in Flood
  // meanwhile, so that there is something to merge.
  const onBoat = () => writeChapter('Ebb', 'a: A line worth keeping.').then(undo)
  expect(await diverge(onBoat, editFlood)).toMatchObject({ status: 'installed' })
  await expectBoatToFollow()
  expect(allRevisionLines()).toContain('a: A line worth keeping.')
})

it('brings new pictures along with their places, while the other computer adds a chapter', async () => {
  // The concept is published and pulled before the two part, so that both hang their pictures on
  // the same one.
  const { id: concept } = insertConcept(1)
  await publish()
  on('Boat')
  await pull()
  // Both computers add a picture independently, so the new rows can have the same number on each.
  // The url tells them apart, and both must show up in both tables.
  const addPicture = (url: string) => () => {
    const { id } = insertImage(1, { url })
    addConceptImage(concept, id)
    addSegmentImage(chapterId('Ebb'), id)
  }
  const onAttic = async () => {
    addPicture('attic')()
    await addChapter('Slack')
  }
  expect(await diverge(addPicture('boat'), onAttic)).toMatchObject({ status: 'installed' })
  await expectBoatToFollow()
  for (const table of ['concept_images', 'segment_images']) {
    const shown = query(`SELECT url FROM ${table} JOIN images ON images.id = image_id ORDER BY url`)
    expect(shown).toEqual(['attic', 'boat'])
  }
  expect(listChapters()).toEqual(['Ebb', 'Flood', 'Slack'])
})

it('asks nobody when one computer only looked around on a map while the other adds a chapter', async () => {
  const showMapFrom = (panX: number) => {
    const state = JSON.stringify({ view: { zoom: 1, panX, panY: 0 }, layers: { roads: [] } })
    // The first call inserts the map, later ones change editor_state alone. Boat ends with panX 10
    // and Attic with 20, which differ in the view and in nothing that was drawn.
    run(`INSERT INTO maps (id, uuid, project_id, name, editor_state) VALUES (1, 'map', 1, 'Coast', '${state}')
      ON CONFLICT (id) DO UPDATE SET editor_state = excluded.editor_state`)
  }
  showMapFrom(0)
  await publish()
  on('Boat')
  await pull()
  const onAttic = async () => {
    showMapFrom(20)
    await addChapter('Slack')
  }
  expect(await diverge(() => showMapFrom(10), onAttic)).toMatchObject({ status: 'installed' })
  await expectBoatToFollow()
  expect(listChapters()).toEqual(['Ebb', 'Flood', 'Slack'])
})

it('gives pictures and links of the other computer their ids here', async () => {
  // The id is null until the link has been saved once. The second save on Boat passes '1', as an
  // editor does that has read the stored text back.
  const link = (href: string, id: string | null) =>
    paragraph(text('see', { type: 'link', attrs: { href, 'data-external-link-id': id } }))
  await diverge(
    async () => {
      const { id, url } = insertImage(1, { url: 'uploaded-image://boat' })
      writeMedia('1/images/boat.png', 'boat')
      const image = withAttrs({ imageId: id, src: url }, node('image'))
      await saveBlocks(chapterId('Ebb'), 'Ebb', [image, link('https://boat.example/', null)])
      await saveBlocks(chapterId('Ebb'), 'Ebb', [image, link('https://boat.example/', '1')])
    },
    async () => {
      // Attic makes its own first picture and first link, so the numbers in Boat's text would
      // point to the wrong rows if they were copied as they are.
      insertImage(1, { url: 'uploaded-image://attic' })
      await saveBlocks(chapterId('Flood'), 'Flood', [link('https://attic.example/', null)])
    },
  )
  expect(readMedia('1/images/boat.png')).toBe('boat')
  const imageId = `SELECT description ->> '$.content[1].attrs.imageId' FROM segments WHERE name = 'Ebb'`
  // Follows the id in the merged text to its picture. A number left untranslated would lead to
  // Attic's url here.
  expect(query(`SELECT url FROM images WHERE id = (${imageId})`)).toEqual(['uploaded-image://boat'])
  // One use for each of the two links: neither was merged into the other, and saving twice did not
  // count twice.
  expect(query('SELECT usage_count FROM project_external_links')).toEqual([1, 1])
})

it('keeps the name of somebody deleted there whose number another one got here', async () => {
  // The mention outlives its concept: Otto is first trashed, then deleted for good, and the text
  // goes on naming his old number.
  const nameOtto = async () => {
    const { id } = insertConcept(1, { name: 'Otto' })
    const attrs = { entityType: 'concept', entityId: id, labelSnapshot: 'Otto' }
    await saveBlocks(chapterId('Ebb'), 'Ebb', [paragraph({ type: 'entityMention', attrs })])
    deleteConcept(id)
    await permanentlyDeleteItem({ entityType: 'concept', id })
  }
  const outcome = await diverge(nameOtto, () => void insertConcept(1, { name: 'Ida' }))
  expect(outcome).toMatchObject({ status: 'installed' })
  // A refresh puts current names into mentions, as the next test shows. Here it must find nobody,
  // because Ida now may have the number that Otto had.
  await refreshMentions()
  expect(query("SELECT content_text FROM search_index WHERE name = 'Ebb'")).toEqual(['Otto'])
})

it('carries a new name into the search, also of the texts that mention it', async () => {
  const mentionEbb = () => {
    const attrs = { entityType: 'segment', entityId: chapterId('Ebb'), labelSnapshot: 'Ebb' }
    return saveBlocks(chapterId('Flood'), 'Flood', [paragraph({ type: 'entityMention', attrs })])
  }
  // Boat changes the name and Attic the text that mentions it, so neither side alone has both. The
  // name is right in the search at once; the text of Flood follows with the refresh.
  await diverge(() => renameSegment(chapterId('Ebb'), 'Low water'), mentionEbb)
  expect(query('SELECT name FROM search_index ORDER BY name')).toEqual(['Flood', 'Low water'])
  await refreshMentions()
  expect(query("SELECT content_text FROM search_index WHERE name = 'Flood'")).toEqual(['Low water'])
})

it('comes to rest after both computers merged at the same time', async () => {
  await writeChapter('Ebb', 'a: Attic.', 'b: Gulls rose.', 'c: Night fell.')
  await publish()
  on('Boat')
  await writeChapter('Ebb', 'a: The tide went out.', 'b: Gulls rose.', 'c: Boat.')
  await publish()
  // Boat prepares its merge now but installs it after Attic has merged, too. So each makes a merge
  // of the same two texts without knowing the other's.
  const onBoat = await pull({ installs: false })
  on('Attic')
  await pull()
  on('Boat')
  if (onBoat.status !== 'ready') throw new Error(onBoat.status)
  await adoptPreparedSnapshot(onBoat.prepared)

  on('Attic')
  // Two merges with the same result are no news to each other. If they counted as changes, the
  // computers would go on sending them back and forth.
  expect(await pull()).toMatchObject({ status: 'none' })
  await expectBoatToFollow()
  expect(readChapter('Ebb')).toEqual(['a: Attic.', 'b: Gulls rose.', 'c: Boat.'])
  // Loading crossed merges must not copy an event that has already arrived; a fifth row would be
  // such a copy.
  expect(query('SELECT count(*) FROM word_count_events')).toEqual([4])
})

const SHARED_LINES = ['a: The tide went out.', 'b: Gulls rose.', 'c: Night fell.']
/**
 * Gives the same paragraph another id on each computer, such as “Boat b” and “Cabin b”.
 */
const toOwnBlock = (line: string, computer: string) =>
  withAttrs({ blockId: `${computer} ${line[0]}` }, paragraph(line))

// The second row saves the lines without ids first, so the common text has none and each computer
// then brings its own.
it.each<[string, typeof toOwnBlock, () => unknown]>([
  ['in a text of theirs', toBlock, () => {}],
  [
    'in an imported one, where each editor gives the paragraphs their ids',
    toOwnBlock,
    async () => {
      await saveBlocks(
        chapterId('Ebb'),
        'Ebb',
        SHARED_LINES.map(line => paragraph(line)),
      )
      await publish()
    },
  ],
])(
  'asks nobody when three computers load each other’s work at the same moment, %s',
  async (_, write, prepare) => {
    const names = ['Attic', 'Boat', 'Cabin']
    await prepare()
    for (const name of names.slice(1)) {
      on(name)
      await pull()
    }
    for (const [index, name] of names.entries()) {
      on(name)
      // Every computer rewrites the line of its own index: Attic the first, Boat the second, Cabin
      // the third. No passage is changed twice, so there is never a reason to ask.
      const lines = SHARED_LINES.with(index, `${'abc'[index]}: ${name}.`)
      await saveBlocks(
        chapterId('Ebb'),
        'Ebb',
        lines.map(line => write(line, name)),
      )
      await publish()
    }
    const ready = new Map<string, Awaited<ReturnType<typeof pull>>>()
    // All three prepare before any of them installs. The merges then cross, and later ones find
    // more than one common revision that is equally recent.
    for (const name of names) {
      on(name)
      ready.set(name, await pull({ installs: false }))
    }
    for (const [name, outcome] of ready) {
      on(name)
      if (outcome.status !== 'ready') throw new Error(`${name}: ${outcome.status}`)
      await adoptPreparedSnapshot(outcome.prepared)
    }
    const answers: string[] = []
    // Four rounds give the crossed merges time to reach everybody. By the last round nobody may
    // have anything left to load, which the last three answers show.
    for (const name of [...names, ...names, ...names, ...names]) {
      on(name)
      answers.push((await pull()).status)
      await publishWorkspaceSnapshot()
    }
    expect(answers).not.toContain('diverged')
    expect(answers.slice(-3)).toEqual(['none', 'none', 'none'])
    for (const name of names) {
      on(name)
      expect(readChapter('Ebb')).toEqual(['a: Attic.', 'b: Boat.', 'c: Cabin.'])
      expect(listSyncConflicts()).toEqual([])
    }
  },
)

it('asks nobody when one computer goes back to the first version of an import while another writes', async () => {
  const imported = SHARED_LINES.map(line => paragraph(line))
  await saveBlocks(chapterId('Ebb'), 'Ebb', imported)
  // This is the text as the editor first saves it: the same words, now with ids. Going back to the
  // import takes the ids away but changes no word.
  const first = SHARED_LINES.map(line => toOwnBlock(line, 'Attic'))
  await saveBlocks(chapterId('Ebb'), 'Ebb', first)
  await publish()
  on('Boat')
  await pull()
  const outcome = await diverge(
    () => saveBlocks(chapterId('Ebb'), 'Ebb', imported),
    () => saveBlocks(chapterId('Ebb'), 'Ebb', first.with(1, toOwnBlock('b: Gulls fell.', 'Attic'))),
  )
  expect(outcome).toMatchObject({ status: 'installed' })
  // Boat's return to the import must not count as a change to the second line, or it would stand
  // against Attic's edit.
  expect(readChapter('Ebb')).toEqual(SHARED_LINES.with(1, 'b: Gulls fell.'))
  expect(listSyncConflicts()).toEqual([])
})

it('leaves a passage in both chapters when two computers took it to different ones', async () => {
  await addChapter('Slack', 'a: Still water.')
  await publish()
  on('Boat')
  await pull()
  // Both take the last line out of Ebb, but they put it into different chapters. Documents are
  // merged one by one, so the check for repeated passages does not see across them, and the line
  // stays in both rather than in neither.
  const moveNightTo = (name: string) => async () => {
    await writeChapter('Ebb', 'a: The tide went out.', 'b: Gulls rose.')
    await writeChapter(name, ...readChapter(name), 'c: Night fell.')
  }
  expect(await diverge(moveNightTo('Flood'), moveNightTo('Slack'))).toMatchObject({
    status: 'installed',
  })
  await expectBoatToFollow()
  expect(['Ebb', 'Flood', 'Slack'].map(name => readChapter(name).at(-1))).toEqual([
    'b: Gulls rose.',
    'c: Night fell.',
    'c: Night fell.',
  ])
  expect(listSyncConflicts()).toEqual([])
})

it('asks nobody when a conflict’s branch is on one computer only, and the text is on both', async () => {
  const onBoat = () => writeChapter('Flood', 'a: Written on the boat.')
  expect(await diverge(onBoat, editFlood)).toMatchObject({ status: 'installed' })
  on('Boat')
  // Boat writes before it has heard of the conflict, so the conflict's branch exists on Attic
  // alone while both have the revision with Boat's text.
  await writeChapter('Ebb', 'a: Before the conflict came.')
  expect(await pull()).toMatchObject({ status: 'installed' })
  on('Attic')
  await addChapter('Slack')
  expect(await pull()).toMatchObject({ status: 'installed' })
  await expectBoatToFollow()
  expect(readChapter('Ebb')).toEqual(['a: Before the conflict came.'])
  // The conflict was never answered, so both the text and the question have to survive the two
  // merges.
  expect(allRevisionLines()).toContain('a: Written on the boat.')
  expect(listSyncConflicts()).not.toEqual([])
})

it.each<[string, () => unknown]>([
  ['the other text', () => {}],
  [
    'the other text, which lacks the same line as ours,',
    async () => {
      // The second line is shared with Boat and then removed on Attic. Boat's later text lacks it
      // as well, so the two texts agree about that line and differ in the first one only.
      await writeChapter('Flood', 'a: It came back.', 'b: Gulls cried.')
      await publish()
      on('Boat')
      await pull()
      on('Attic')
      await writeChapter('Flood', 'a: It came back.')
      await publish()
    },
  ],
])(
  'goes on asking about a conflict when a third computer merged %s without seeing it',
  async (_, begin) => {
    await begin()
    const seen = await meetBoatInAtticAndCabin('Ebb')
    const [conflict] = listSyncConflicts() ?? []
    expect(conflict).toMatchObject({ title: 'Flood', device: 'Boat' })
    on('Cabin')
    // Cabin wrote in Ebb and took Boat's Flood as it was. Its merge therefore contains Boat's text
    // without any decision about Attic's, and must not pass for an answer.
    await adoptPreparedSnapshot(seen)
    on('Attic')
    expect(await pull()).toMatchObject({ status: 'installed' })
    expect(readChapter('Flood')).toEqual(['a: Written in the attic.'])
    expect(listSyncConflicts()).toEqual([conflict])
  },
)

it('settles a conflict on both computers when the writer settles it on one', async () => {
  await diverge(() => writeChapter('Flood', 'a: Written on the boat.'), editFlood)
  await expectBoatToFollow()
  const settle = () => {
    const [conflict] = listSyncConflicts() ?? []
    // Deleting the branch is the answer here. Boat does it while Attic adds a chapter, so the
    // deletion has to come through a real merge.
    deleteDocumentBranch({ type: 'segment', id: chapterId('Flood') }, conflict!.branchId)
  }
  expect(await diverge(settle, () => addChapter('Slack'))).toMatchObject({ status: 'installed' })
  expect(listSyncConflicts()).toEqual([])
  await expectBoatToFollow()
  expect(listSyncConflicts()).toEqual([])
  expect(listChapters()).toEqual(['Ebb', 'Flood', 'Slack'])
})

/** As after a merge by hand, which names the other text that it took into account. */
function answerConflict(...lines: string[]) {
  // Works on the first conflict in the list of the current computer, so a test must have left one
  // open there.
  const [conflict] = listSyncConflicts() ?? []
  const [mergedHeadId] = query<number>(
    'SELECT head_id FROM document_branches WHERE id = ?',
    conflict!.branchId,
  )
  const document = doc(title(conflict!.title), ...lines.map(toBlock))
  const origin = { mergedHeadId: mergedHeadId! }
  // Without mergedHeadId this would be an ordinary edit, and the conflict would stay open even if
  // the words were the same.
  return updateSegmentContent(conflict!.ownerId, { document, origin })
}

it('settles a conflict on both computers when the writer keeps one text, and the other wrote elsewhere', async () => {
  await diverge(() => writeChapter('Flood', 'a: Written on the boat.'), editFlood)
  await expectBoatToFollow()
  // The answer has exactly the words that the chapter already has, so only its origin shows that
  // somebody decided.
  const keepText = () => answerConflict('a: Written in the attic.')
  const write = () => writeChapter('Ebb', 'a: Written meanwhile.')
  expect(await diverge(keepText, write)).toMatchObject({ status: 'installed' })
  expect(listSyncConflicts()).toEqual([])
})

// In the second row each keeps its own words unchanged. The texts then look as they did before the
// answers, and only the histories show that two writers chose differently.
it.each([
  ['in other words', 'c: Night fell at last.'],
  ['each for its own text', 'c: Night fell.'],
])('asks again when two computers answered a conflict differently, %s', async (_, lastLine) => {
  const rest = ['b: Gulls rose.', 'c: Night fell.']
  const writeOnBoat = () => writeChapter('Ebb', 'a: Written on the boat.', ...rest)
  await diverge(writeOnBoat, () => writeChapter('Ebb', 'a: Written in the attic.', ...rest))
  on('Boat')
  // Boat writes in another chapter before it pulls, so it merges the conflict in and has a
  // question of its own to answer.
  await writeChapter('Flood', 'a: Before the conflict came.')
  await pull()
  on('Attic')
  await answerConflict('a: Written in the attic.', rest[0]!, lastLine)
  await publish()
  on('Boat')
  // Boat answers without having loaded Attic's answer. The pull after it meets the two decisions
  // for the first time.
  await answerConflict('a: Written on the boat.', ...rest)
  await pull()
  const asked = (listSyncConflicts() ?? []).flatMap(({ branchId }) =>
    linesOf(query<string>('SELECT description FROM document_branches WHERE id = ?', branchId)[0]),
  )
  // Boat goes on showing what its own writer chose, and Attic's choice comes back as a question.
  expect(readChapter('Ebb')).toEqual(['a: Written on the boat.', ...rest])
  expect(asked).toContain('a: Written in the attic.')
})

it('asks again when two computers answered a conflict differently, and one text was there before both', async () => {
  await diverge(() => writeChapter('Flood', 'a: Written on the boat.'), editFlood)
  // Attic returns to the words from before the conflict. When Boat accepts them, its answer equals
  // an old text, which could look as if nothing new had been said.
  await writeChapter('Flood', 'a: It came back.')
  await publish()
  await expectBoatToFollow()
  // Each takes the text of the other: Boat the old words, Attic those from the boat. The decisions
  // cross, so one question must remain.
  const outcome = await diverge(
    () => answerConflict('a: It came back.'),
    () => answerConflict('a: Written on the boat.'),
  )
  expect(outcome).toMatchObject({ status: 'installed' })
  expect(readChapter('Flood')).toEqual(['a: Written on the boat.'])
  expect(listSyncConflicts()).toHaveLength(1)
})

it.each([
  ['', async () => {}],
  [
    ', though it passes the first answer on',
    async () => {
      // Boat loads Attic's answer before Cabin does, so the answer can also come to Cabin through
      // a computer that did not give it.
      on('Boat')
      await writeChapter('Ebb', 'a: Written meanwhile.')
      await pull()
    },
  ],
])(
  'asks again when two computers answered the same text of a third one, for it and against it%s',
  async (_, passOn) => {
    // Cabin wrote in Flood, too, so its prepared merge has a conflict with the same text of Boat
    // that Attic is asked about.
    const seen = await meetBoatInAtticAndCabin('Flood')
    await answerConflict('a: Written on the boat.')
    await publish()
    await passOn()
    on('Cabin')
    await adoptPreparedSnapshot(seen)
    // Attic chose Boat's text and Cabin now turns it down. Both answers name the same text of
    // Boat, yet they contradict each other.
    await answerConflict('a: Written in the cabin.')
    await pull()
    expect(readChapter('Flood')).toEqual(['a: Written in the cabin.'])
    expect(listSyncConflicts()).toHaveLength(1)
  },
)

// In the first row the author has returned to older words and merely pulls, so the choice made on
// Attic stands. In the second the author has written on, and the new words count as the
// continuation of the chosen text.
it.each([
  ['goes back to an older one', ['a: It came back.'], pull, ['a: Written on the boat.']],
  ['writes on in it', ['a: And more.'], publish, ['a: And more.']],
])(
  'goes on with the text that a writer made primary while its author %s',
  async (_, lines, sync, kept) => {
    await diverge(() => writeChapter('Flood', 'a: Written on the boat.'), editFlood)
    const [conflict] = listSyncConflicts() ?? []
    on('Boat')
    await writeChapter('Flood', ...lines)
    await sync()
    on('Attic')
    const owner = { type: 'segment', id: chapterId('Flood') } as const
    // This swaps the branches instead of writing a text: what Boat wrote becomes the chapter, and
    // Attic's own words move aside.
    await makeDocumentBranchPrimary(owner, conflict!.branchId)
    expect(await pull()).toMatchObject({ status: 'installed' })
    await expectBoatToFollow()
    expect(readChapter('Flood')).toEqual(kept)
  },
)

it('keeps the last text of a chapter that the other computer deleted', async () => {
  const writeAndDelete = async () => {
    // The last edit and the deletion reach Attic together. The chapter leaves the list, but what
    // is in the trash must be the newest text, not the one that Attic still had.
    await writeChapter('Flood', 'a: Written last.')
    deleteSegment(chapterId('Flood'))
  }
  const write = () => writeChapter('Ebb', 'a: Written meanwhile.')
  expect(await diverge(writeAndDelete, write)).toMatchObject({ status: 'installed' })
  expect(listChapters()).toEqual(['Ebb'])
  expect(readChapter('Flood')).toEqual(['a: Written last.'])
})

it('leaves the choice to the writer when a revision of the other computer is unreadable', async () => {
  const onBoat = async () => {
    await writeChapter('Ebb', 'a: Damaged.')
    // A payload of one zero byte stands in the newest revision, so its text cannot be read and no
    // merge can be computed from it.
    run(
      `UPDATE document_revisions SET payload = x'00' WHERE id = (SELECT max(id) FROM document_revisions)`,
    )
  }
  expect(await diverge(onBoat, editFlood)).toMatchObject({ status: 'replaced' })
  expect(await pull()).toMatchObject({ status: 'diverged' })
  // Boat's version of Ebb has a single line. Three lines show that Attic still has its own text
  // and that nothing was loaded halfway.
  expect(readChapter('Ebb')).toHaveLength(3)
})

/**
 * Returns a function, because the query has to run after the merge, and a second time after Boat
 * has followed.
 */
const stateOf = (sql: string) => () => query<unknown>(sql)

// Each row makes one change besides plain writing, mostly by raw SQL, and reads back a single
// value that shows it. The texts that Attic writes at the same time must not suffer from any of
// them.
it.each<[string, () => unknown, () => unknown[], unknown]>([
  [
    'adds a chapter',
    () => addChapter('Slack', 'a: Still water.'),
    () => readChapter('Slack'),
    'a: Still water.',
  ],
  [
    'deletes a chapter for good',
    () => run(`DELETE FROM segments WHERE name = 'Ebb'`),
    listChapters,
    'Flood',
  ],
  [
    'locks a chapter',
    () => run(`UPDATE segments SET readonly = 1 WHERE name = 'Ebb'`),
    stateOf(`SELECT readonly FROM segments WHERE name = 'Ebb'`),
    1,
  ],
  [
    'renames the book',
    () => run(`UPDATE projects SET name = 'Tides'`),
    stateOf('SELECT name FROM projects'),
    'Tides',
  ],
  [
    'marks a shared revision',
    () => run('UPDATE document_revisions SET milestone = 1 WHERE id = 1'),
    stateOf('SELECT milestone FROM document_revisions WHERE id = 1'),
    1,
  ],
  ['adds an unused picture', () => insertImage(1), stateOf('SELECT count(*) FROM images'), 1],
  [
    'moves a chapter',
    () => run(`UPDATE segments SET position = 7 WHERE name = 'Ebb'`),
    stateOf(`SELECT position FROM segments WHERE name = 'Ebb'`),
    7,
  ],
])('keeps the texts of both when the other computer %s', async (_, onBoat, read, expected) => {
  const whileWriting = async () => {
    await editFlood()
    // Two saves in a row give Attic more than one new revision to keep.
    await writeChapter('Flood', 'a: Written in the attic.', 'b: And more.')
  }
  expect(await diverge(onBoat, whileWriting)).toMatchObject({ status: 'installed' })
  const expectBoth = () => {
    expect(readChapter('Flood')).toEqual(['a: Written in the attic.', 'b: And more.'])
    expect(read()).toEqual([expected])
    expect(allRevisionLines()).toContain('a: It came back.')
  }
  expectBoth()
  // The merge must already be final here. If pulling again found something, the computers would
  // not come to rest.
  expect(await pull()).toMatchObject({ status: 'none' })
  await expectBoatToFollow()
  expectBoth()
})

it.each([
  { trashes: 'Boat', edits: 'Attic', andMore: () => {} },
  { trashes: 'Attic', edits: 'Boat', andMore: () => {} },
  { trashes: 'Boat', edits: 'Attic', andMore: () => addChapter('Slack') },
  { trashes: 'Attic', edits: 'Boat', andMore: () => addChapter('Slack') },
])(
  'keeps the chapter that $trashes put in the trash while $edits wrote in it',
  async ({ trashes, andMore }) => {
    // The extra chapter in half of the rows makes the trashing side differ by more than the trash,
    // which must not change the result.
    const trash = async () => {
      deleteSegment(chapterId('Flood'))
      await andMore()
    }
    const merged = trashes === 'Boat' ? diverge(trash, editFlood) : diverge(editFlood, trash)
    expect(await merged).toMatchObject({ status: 'installed' })
    const expectKept = () => {
      expect(listChapters()).toContain('Flood')
      // editFlood writes the same words on either computer, so this line holds for all four rows.
      expect(readChapter('Flood')).toEqual(['a: Written in the attic.'])
      // Trashing took the chapter out of the search on one side; when the edit wins, it has to be
      // findable again.
      expect(query('SELECT name FROM search_index')).toContain('Flood')
    }
    expectKept()
    await expectBoatToFollow()
    expectKept()
  },
)

// These are the cases that stay with the writer, and the reason says why. Compare the chapter in
// the trash above: it can come back with its edit, while a row that is deleted for good leaves
// nothing to bring back.
it.each<[string, () => unknown, () => unknown, string]>([
  ['both add a chapter', () => addChapter('Slack'), () => addChapter('Surge'), 'new-documents'],
  [
    'one deletes the chapter for good that the other edits',
    () => run(`DELETE FROM segments WHERE name = 'Flood'`),
    editFlood,
    'delete-conflict',
  ],
  [
    'both rename the book',
    () => run(`UPDATE projects SET name = 'Tides'`),
    () => run(`UPDATE projects SET name = 'Waves'`),
    'structured-changes',
  ],
])('asks, and says what differs, when %s', async (_, onBoat, onAttic, reason) => {
  expect(await diverge(onBoat, onAttic)).toMatchObject({ status: 'diverged', summary: { reason } })
})

it('names a new note in the choice by its first words', async () => {
  // A note has no name column filled here, so the choice can show nothing better than the start of
  // its text.
  const content = JSON.stringify({ type: 'doc', content: [paragraph(text('Who knocked?'))] })
  const addNote = () =>
    run(`INSERT INTO notes (uuid, project_id, content) VALUES ('note', 1, '${content}')`)
  expect(await diverge(() => addChapter('Slack'), addNote)).toMatchObject({
    status: 'diverged',
    summary: { thisComputer: { created: { names: ['Who knocked?'], count: 1 } } },
  })
})

it('names a new book in the choice before its chapters', async () => {
  const writeBook = () => {
    const { id } = insertProject({ name: 'The Storm' })
    for (const name of ['One', 'Two', 'Three', 'Four']) importSegment({ projectId: id, name })
  }
  expect(await diverge(() => addChapter('Slack'), writeBook)).toMatchObject({
    status: 'diverged',
    summary: {
      thisComputer: { created: { names: ['The Storm', 'One', 'Two', 'Three'], count: 5 } },
    },
  })
})

it('names each chapter in the choice of which only a branch has changed, and the parts of two “One”', async () => {
  // The ids are read now because chapterId looks a chapter up by its name, and soon both are
  // called “One”.
  const ids = ['Ebb', 'Flood'].map(chapterId)
  for (const id of ids) moveFileTreeItem('segment', id, createFolder(1).id)
  run("UPDATE folders SET name = 'Part ' || id")
  run("UPDATE segments SET name = 'One'")
  const startBranches = () => {
    // A new branch leaves the chapter's main text as it was, and still the chapter counts as
    // edited.
    for (const id of ids) createDocumentBranch({ type: 'segment', id }, 'Storm')
  }
  expect(await diverge(() => addChapter('Slack'), startBranches)).toMatchObject({
    status: 'diverged',
    summary: { thisComputer: { edited: { names: ['One (Part 1)', 'One (Part 2)'], count: 2 } } },
  })
})

it('names the part of a chapter with a conflict when another one has its name', async () => {
  await diverge(() => writeChapter('Flood', 'a: Written on the boat.'), editFlood)
  moveFileTreeItem('segment', chapterId('Flood'), createFolder(1).id)
  run("UPDATE folders SET name = 'Part Two'")
  run("UPDATE segments SET name = 'One'")
  // Ebb is also called “One” now, so the title needs the folder to say which of the two is meant.
  expect(listSyncConflicts()).toMatchObject([{ title: 'One (Part Two)' }])
})

it('asks for no choice when both gave a chapter one tag, and one of them gave it another, too', async () => {
  // Both labels are published and pulled first, so that the two computers tag with the same ones.
  const labels = ['Draft', 'Read'].map(name => createLabel({ projectId: 1, name }).id)
  await publish()
  on('Boat')
  await pull()
  // tag(1) gives the first label and tag(2) gives both, so “Draft” is put on the chapter twice,
  // once by each computer.
  const tag = (count: number) => () => {
    const entityId = chapterId('Ebb')
    for (const labelId of labels.slice(0, count))
      addEntityLabel({ entityType: 'segment', entityId, labelId })
  }
  const tagAndWrite = async () => {
    tag(1)()
    await editFlood()
  }
  expect(await diverge(tagAndWrite, tag(2))).toMatchObject({ status: 'installed' })
  await expectBoatToFollow()
  expect(readChapter('Flood')).toEqual(['a: Written in the attic.'])
  // Two rows, not three: the tag that both gave is one tag after the merge.
  expect(query('SELECT label_id FROM entity_labels_junction')).toEqual(labels)
})

it('asks when one took a tag off a chapter that the other moved behind a new one', async () => {
  const [draft, read] = ['Draft', 'Read'].map(name => createLabel({ projectId: 1, name }).id)
  const onEbb = (labelId = 0) => ({ entityType: 'segment', entityId: chapterId('Ebb'), labelId })
  addEntityLabel(onEbb(read))
  await publish()
  on('Boat')
  await pull()
  // Adding “Draft” on Attic also changes the place of “Read”, the very tag that Boat takes off.
  // One side deletes what the other has changed, so the writer is asked.
  const outcome = await diverge(
    () => removeEntityLabel(onEbb(read)),
    () => addEntityLabel(onEbb(draft)),
  )
  expect(outcome).toMatchObject({ status: 'diverged' })
})

describe('the order of chapters', () => {
  // Without a slot the chapter goes to the end of the part, which addLast relies on.
  const put = (name: string, part: number, slot?: number) =>
    moveFileTreeItem('segment', chapterId(name), part, slot)
  const addLast = async (name: string, part = 2) => {
    await addChapter(name)
    put(name, part)
  }
  const readPart = (part: number) =>
    query<string>('SELECT name FROM segments WHERE folder_id = ? ORDER BY position', part).join(' ')

  // Leaves both computers with Ebb and Flood in part 1 and One to Four in part 2, and Boat as the
  // current one. The folder numbers 1 and 2 are those of the first two folders in a new database.
  const shareParts = async () => {
    createFolder(1)
    createFolder(1)
    for (const name of ['Ebb', 'Flood']) put(name, 1)
    for (const name of ['One', 'Two', 'Three', 'Four']) await addLast(name)
    await publish()
    on('Boat')
    await pull()
  }

  // Each row changes the list in part 2 on both sides, so the position numbers of the two no
  // longer fit together. In the second row the slots are 0 and 5: Ebb goes to the front, after
  // which five chapters stand before Flood. In the third, Four goes first and then Three in front
  // of it. In the last, both computers add at the end, and the chapter with the newer uuid stands
  // last.
  it.each<[string, () => unknown, () => unknown, string]>([
    [
      'a new last one, though others were moved in front',
      () => ['Ebb', 'Flood'].forEach((name, slot) => void put(name, 2, slot)),
      () => addLast('Epilogue'),
      'Ebb Flood One Two Three Four Epilogue',
    ],
    [
      'a new last one, though others were moved in front and behind',
      () => ['Ebb', 'Flood'].forEach((name, slot) => void put(name, 2, slot * 5)),
      () => addLast('Epilogue'),
      'Ebb One Two Three Four Flood Epilogue',
    ],
    [
      'a new last one, though those before it were moved up',
      () => ['Four', 'Three'].forEach(name => void put(name, 2, 0)),
      () => addLast('Epilogue'),
      'Three Four One Two Epilogue',
    ],
    [
      'one that was moved to the end, though another was moved in front',
      () => put('Ebb', 2, 0),
      () => put('Flood', 2),
      'Ebb One Two Three Four Flood',
    ],
    [
      'both that were moved to the end',
      () => put('Ebb', 2),
      () => put('Flood', 2),
      'One Two Three Four Ebb Flood',
    ],
  ])('keeps %s', async (_, onBoat, onAttic, expected) => {
    await shareParts()
    expect(await diverge(onBoat, onAttic)).toMatchObject({ status: 'installed' })
    // Read on Attic first and again after Boat has followed, since the order must come out the
    // same on both.
    expect(readPart(2)).toBe(expected)
    await expectBoatToFollow()
    expect(readPart(2)).toBe(expected)
  })

  it('is the same on two computers that merged at the same time, and no reason to ask later', async () => {
    await shareParts()
    on('Boat')
    put('Flood', 2)
    await publish()
    on('Attic')
    put('Ebb', 2)
    await publish()
    on('Boat')
    // As Boat has prepared its merge before Attic installs one, each works out the order alone.
    // Both must reach the same one, though here and there are swapped.
    const onBoat = await pull({ installs: false })
    on('Attic')
    await pull()
    on('Boat')
    if (onBoat.status !== 'ready') throw new Error(onBoat.status)
    await adoptPreparedSnapshot(onBoat.prepared)
    for (const name of ['Attic', 'Boat']) {
      on(name)
      expect(readPart(2)).toBe('One Two Three Four Ebb Flood')
      // The two now write in different chapters. If the orders had come out differently, the next
      // pull would see moved chapters on both sides and ask.
      await writeChapter(name === 'Attic' ? 'Ebb' : 'Flood', `a: Written in ${name}.`)
      await publish()
    }
    expect(await pull()).toMatchObject({ status: 'installed' })
    expect(readPart(2)).toBe('One Two Three Four Ebb Flood')
  })
})

it('says that both have changes when each has put the chapters in another order', async () => {
  await addChapter('Neap')
  await publish()
  on('Boat')
  await pull()
  // Here no chapter comes or goes: both lists have the same three members in another order, so no
  // neighbour tells which order is right.
  const moveFirst = (name: string) => () => moveFileTreeItem('segment', chapterId(name), null, 0)
  expect(await diverge(moveFirst('Flood'), moveFirst('Neap'))).toMatchObject({
    status: 'diverged',
    summary: {
      thisComputer: { hasStructuredChanges: true },
      otherComputer: { hasStructuredChanges: true },
    },
  })
})

it('says that a version has more than edits when a chapter was taken out of the trash in it', async () => {
  const id = chapterId('Flood')
  await deleteSegment(id)
  await publish()
  on('Boat')
  await pull()
  // Taking a chapter out of the trash makes no new document and edits no text, so the summary has
  // to report it as a structural change.
  const restore = () => restoreDeletedItem({ entityType: 'segment', id })
  expect(await diverge(() => addChapter('Slack'), restore)).toMatchObject({
    status: 'diverged',
    summary: { thisComputer: { hasStructuredChanges: true } },
  })
  await publish()
  on('Boat')
  // Boat now looks at the same difference from its side, and the restored chapter belongs to the
  // other computer.
  expect(await pull()).toMatchObject({
    status: 'diverged',
    summary: { otherComputer: { hasStructuredChanges: true } },
  })
})

it.each(['Attic', 'Boat'])(
  'asks when %s took a chapter out of the trash that the other one deleted for good',
  async restoredOn => {
    const item = { entityType: 'segment', id: chapterId('Flood') } as const
    await deleteSegment(item.id)
    await publish()
    on('Boat')
    await pull()
    const answers = [() => permanentlyDeleteItem(item), () => restoreDeletedItem(item)] as const
    // The first answer deletes for good and the second restores. They are swapped for the row
    // “Boat”, so each computer plays both parts once.
    const [onBoat, onAttic] = restoredOn === 'Attic' ? answers : [answers[1], answers[0]]
    expect(await diverge(onBoat, onAttic)).toMatchObject({
      status: 'diverged',
      summary: { reason: 'delete-conflict' },
    })
  },
)

it.each(['here', 'there'])(
  'asks when one wrote in a book whose deletion %s is under way',
  async place => {
    // The book's row still exists in this state, so the deletion shows only in the archived column
    // and must be recognised by that.
    const deleteBook = () => run(`UPDATE projects SET archived = ${UNFINISHED}`)
    const sides = [editFlood, deleteBook] as const
    const [onBoat, onAttic] = place === 'here' ? sides : [deleteBook, editFlood]
    expect(await diverge(onBoat, onAttic)).toMatchObject({
      status: 'diverged',
      summary: { reason: 'delete-conflict' },
    })
  },
)

it('asks when one trashes a concept, maybe with its type, that the other edits', async () => {
  insertConcept(1)
  await publish()
  on('Boat')
  await pull()
  // A chapter in this position is kept without asking, as tested above. A concept is not, so the
  // question has to come even though nothing is deleted for good.
  const outcome = await diverge(
    () => run('UPDATE concepts SET deleted_at = 1'),
    () => run(`UPDATE concepts SET description = '{"type":"doc","content":[]}'`),
  )
  expect(outcome).toMatchObject({ status: 'diverged', summary: { reason: 'delete-conflict' } })
})

it('waits for an update of this computer when the other one has a newer schema', async () => {
  on('Boat')
  await writeChapter('Ebb', 'a: By a newer version.')
  const manifest = await publish()
  // Only the number in the manifest is raised. The database behind it is an ordinary one, so the
  // refusal must come from the manifest, and before Attic's own edit is merged with anything.
  rewriteManifest(manifest, { schemaVersion: manifest.schemaVersion + 1 })
  on('Attic')
  await editFlood()
  expect(await pull()).toMatchObject({ status: 'needs-update' })
})

describe.each<[SyncVersionChoice, string, string, string]>([
  ['this-computer', 'kept', 'Attic', 'Boat'],
  ['other-computer', 'installed', 'Boat', 'Attic'],
])('choosing %s', (choice, status, winner, loser) => {
  const work = (name: string) => async () => {
    await addChapter(name, `a: By ${name}.`)
    // Both write another content to the same path, so the file shows whose version of the media is
    // in place, apart from the database.
    writeMedia('1/images/map.png', name)
  }

  it('makes that version both computers’, and sets the other aside', async () => {
    const outcome = await diverge(work('Boat'), work('Attic'))
    if (outcome.status !== 'diverged') throw new Error(outcome.status)
    expect(await chooseSyncVersion(choice, outcome)).toBe(status)
    on('Boat')
    await pull()
    expect(listChapters()).toEqual([winner, 'Ebb', 'Flood'])
    expect(readMedia('1/images/map.png')).toBe(winner)

    on('Attic')
    // The version that lost is set aside on Attic, where the choice was made, whether it was
    // Attic's own or the one from Boat.
    const [setAside] = await listSetAside()
    const path = join(setAside!.path, 'larkspine-data.db')
    expect(withSqliteDatabase(path, READ_ONLY, old => readChapter(loser, old))).toHaveLength(1)
    await restoreBackup(setAside!.id, '1')
    // Restoring brings back the files together with the database, so the path has the loser's
    // content again.
    expect(readMedia('1/images/map.png')).toBe(loser)
  })

  it('changes nothing when a newer snapshot arrived meanwhile', async () => {
    const outcome = await diverge(work('Boat'), work('Attic'))
    if (outcome.status !== 'diverged') throw new Error(outcome.status)
    // Boat publishes once more after the question was put. The choice is then about a version that
    // nobody has looked at, so neither answer may go through.
    await diverge(editFlood, () => {})
    expect(await chooseSyncVersion(choice, outcome)).toBe('replaced')
    expect(listChapters()).toContain('Attic')
  })
})

it.each([
  ['Attic', 'Boat'],
  ['Boat', 'Attic'],
])('tells only who gave way after both kept their own, %s loading first', async (...order) => {
  // Answers a question about two versions by staying with the one on the current computer.
  const keepOwn = async () => {
    const outcome = await pull()
    if (outcome.status !== 'diverged') throw new Error(outcome.status)
    expect(await chooseSyncVersion('this-computer', outcome)).toBe('kept')
  }
  on('Boat')
  await addChapter('Boat')
  await writeChapter('Ebb', 'a: Written on the boat.')
  await publish()
  on('Attic')
  await addChapter('Attic')
  await editFlood()
  await publish()
  const seenOnBoat = listSnapshotFiles('Attic')
  await keepOwn()
  // These files came with Attic's decision. Renaming them hides the decision from Boat, as when a
  // shared folder is slow, so Boat decides without knowing of it.
  const late = listSnapshotFiles('Attic').filter(name => !seenOnBoat.includes(name))
  const file = (name: string) => snapshotFile('Attic', name)
  for (const name of late) renameSync(file(name), file(`${name}.late`))
  on('Boat')
  // Boat's decision comes second and is the one that holds in the end: Attic gives way, whichever
  // computer loads first.
  await keepOwn()
  for (const name of late) renameSync(file(`${name}.late`), file(name))

  for (const name of order) {
    on(name)
    const waiting = await pull({ installs: false })
    const gaveWay = name === 'Attic'
    expect(waiting).toMatchObject({
      status: 'ready',
      chosen: gaveWay ? { device: 'Boat' } : null,
    })
    const loaded = await pull()
    expect(loaded.status).toBe('installed')
    // For Boat the expected value is false, which means that the outcome has no restore entry at
    // all. Attic's names the device that won.
    expect('restore' in loaded && loaded.restore?.device).toBe(gaveWay && 'Boat')
    expect(listChapters()).toEqual(['Boat', 'Ebb', 'Flood'])
    expect(readChapter('Ebb')).toEqual(['a: Written on the boat.'])
  }
})

const listSetAside = async () => (await listBackups()).filter(({ kind }) => kind === 'set_aside')

it('tells the computer whose version was turned down, and keeps that version there', async () => {
  // Cabin shares the start but writes nothing, so it is the one to whom no version of its own can
  // be lost.
  on('Cabin')
  await pull()
  const outcome = await diverge(
    () => addChapter('Boat', 'a: By Boat.'),
    () => addChapter('Attic', 'a: By Attic.'),
  )
  if (outcome.status !== 'diverged') throw new Error(outcome.status)
  await chooseSyncVersion('this-computer', outcome)
  // The snapshot that settled it is not the one that the others load.
  const writeOn = async (words: string) => {
    on('Attic')
    await writeChapter('Attic', `a: ${words}`)
    await publish()
  }
  await writeOn('More.')
  on('Cabin')
  // Cabin loads the outcome like any other update, because nothing of its own was turned down.
  expect(await pull()).not.toHaveProperty('restore')

  on('Boat')
  const putsAside = { created: { names: ['Boat'], count: 1 }, edited: { count: 0 } }
  const chosen = { device: 'Attic', putsAside }
  // This pull only announces what would be put aside. Boat's chapter is still there after it, and
  // the next pull installs.
  expect(await pullWorkspace({ canInstall: () => true, prepared: null })).toMatchObject({
    status: 'ready',
    chosen,
  })
  expect(listChapters()).toContain('Boat')
  const loaded = await pull()
  const restore = 'restore' in loaded && loaded.restore
  if (!restore) throw new Error('Boat was not told')
  expect(restore).toMatchObject({ device: 'Attic', restoredFrom: null })
  for (const words of ['One.', 'Two.', 'Three.', 'Four.']) {
    await writeOn(words)
    on('Boat')
    // The message comes once. Later snapshots descend from the same decision and must not repeat
    // it, nor set aside a second backup.
    expect(await pull()).not.toHaveProperty('restore')
  }
  expect(await listSetAside()).toMatchObject([{ id: restore.previousVersionBackupId }])
  await restoreBackup(restore.previousVersionBackupId, '1')
  expect(listChapters()).toEqual(['Boat', 'Ebb', 'Flood'])
})

it('offers unsaved text only in its own chapter when two computers gave theirs one row id', async () => {
  const keepUnsavedText = () =>
    saveEditorContentWithRecovery({
      entityType: 'segment',
      entityId: chapterId('Attic'),
      content: doc(paragraph('Unsaved.')),
      // The failed write is what leaves a recovery copy behind; the rejection itself is expected
      // and swallowed.
      write: () => Promise.reject(new Error('disk full')),
    }).catch(() => {})
  const offeredIn = (name: string) => {
    // as the page does that loads over the new database
    beginEditorRecoverySession()
    return getEntityEditorRecoveries('segment', chapterId(name)).length
  }
  const outcome = await diverge(
    () => addChapter('Boat'),
    async () => {
      await addChapter('Attic')
      await keepUnsavedText()
    },
  )
  const rowId = chapterId('Attic')
  expect(offeredIn('Attic')).toBe(1)
  if (outcome.status !== 'diverged') throw new Error(outcome.status)
  await chooseSyncVersion('other-computer', outcome)
  // Boat's chapter now has the very row id under which Attic's unsaved text was kept. The id alone
  // would offer that text in a chapter it was never written in.
  expect(chapterId('Boat')).toBe(rowId)
  expect(offeredIn('Boat')).toBe(0)

  await restoreBackup((await listBackups()).find(({ kind }) => kind === 'set_aside')!.id, '1')
  // The copy was held back, not thrown away, so it is offered again once Attic's own chapter has
  // returned.
  expect(offeredIn('Attic')).toBe(1)
})

it('breaks each loop of folders once', () => {
  // Folder 1 hangs under 2, 2 and 3 hang under each other, and 4 is its own parent.
  run(`INSERT INTO folders (id, project_id, name, folder_type)
    SELECT value, 1, 'Folder', 'segment' FROM json_each('[1, 2, 3, 4]');
    UPDATE folders SET parent_folder_id = CASE id WHEN 1 THEN 2 WHEN 2 THEN 3 WHEN 3 THEN 2 ELSE 4 END`)
  breakParentLoops(getSqliteConnection())
  // One cut in each loop is enough: 2 loses its parent and 3 stays below it. Folder 1 leads into
  // the loop without being part of it, so it keeps its parent.
  expect(query('SELECT parent_folder_id FROM folders ORDER BY id')).toEqual([2, null, 2, null])
})

// An id stays a string or a number as it was, and the number in href changes along with it. In the
// third row nothing may match: “constructor” is no entity type although every plain object
// inherits a property of that name, the path goes on after its number, and segment 9 is not in the
// map.
it.each([
  [
    '{"entityType":"concept","entityId":7,"href":"/concepts/7"}',
    '{"entityType":"concept","entityId":12,"href":"/concepts/12"}',
  ],
  ['[{"conceptId":"7"},{"href":"/chapters/1"}]', '[{"conceptId":"12"},{"href":"/chapters/2"}]'],
  ['{ "entityType": "constructor", "entityId": 7, "href": "/concepts/7/x", "segmentId": 9 }', null],
  ['plain text, 7', null],
])('translates the ids in %s', (stored, expected) => {
  const maps = new Map([
    ['concepts', new Map([[7, 12]])],
    ['segments', new Map([[1, 2]])],
  ])
  // Where null is expected the stored string must come back exactly, including its spaces, and
  // text that is not JSON must pass through untouched.
  expect(remapRichContent(stored, maps)).toBe(expected ?? stored)
})
