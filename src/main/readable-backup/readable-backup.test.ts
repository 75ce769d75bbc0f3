/*
 * Follows the readable copies from a change in a document to the files on disk, with a real
 * database and real folders. Before each test a project called Tides is created and its copies are
 * switched on. The tests then edit through the same functions as the program, which queue the
 * documents, let `runWorker` write them, and look at the result with `files`, `read` and `status`.
 * Emptying the queue and calling `catchUpReadableBackups` stands for a restart. The queue is
 * shared by the whole module, so it is emptied after each test.
 */
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs'
import { dirname, join } from 'node:path'
import { addAttribute } from '@main/api/attribute/add-attribute'
import { updateAttribute } from '@main/api/attribute/update-attribute'
import { addConceptAlias, updateConceptAlias } from '@main/api/concept/aliases'
import { renameConcept } from '@main/api/concept/change-concept'
import { createConcept } from '@main/api/concept/create-concept'
import { getProjectExternalLinks, updateExternalLink } from '@main/api/external-link/external-links'
import { createFolder } from '@main/api/folder/create-folder'
import { updateFolder } from '@main/api/folder/update-folder'
import { importSegment } from '@main/api/import/import-document'
import { createNote } from '@main/api/note/change-notes'
import { updateNote } from '@main/api/note/update-note'
import { updateRelationshipType } from '@main/api/relationship/relationship-types'
import { deleteSegment, renameSegment } from '@main/api/segment/change-segment'
import { createSegment } from '@main/api/segment/create-segment'
import { updateSegment } from '@main/api/segment/write-segment'
import { createEra, deleteEra } from '@main/api/timeline/eras'
import { moveFileTreeItem } from '@main/api/tree/move-file-tree-item'
import { createType, updateType } from '@main/api/types/change-type'
import { moveConceptToType } from '@main/api/types/move-in-concept-tree'
import { createBackup, restoreBackup } from '@main/backup/backups'
import { rotateBackupCopyDeviceFolder } from '@main/backup/copies/copy-preferences'
import { getDb, readOpenDatabaseChangeCount } from '@main/db/database'
import { insertConcept, insertImage, insertProject, insertSegment } from '@main/db/testing/rows'
import { createTestWorkspace } from '@main/db/testing/test-workspace'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { runBackupOperation } from '@main/storage/operation-queue'
import { getSetupStore } from '@main/storage/setup-record'
import { recordReplacedHistory } from '@main/sync/merge/replaced-history'
import { doc, paragraph, title, titledDoc } from '@shared/content/testing/documents'
import { notesTable } from '@shared/db/schemas/note'
import { relationshipsTable, relationshipTypesTable } from '@shared/db/schemas/relationship'
import { readableBackupSettingsTable } from '@shared/db/schemas/workspace'
import { eq } from 'drizzle-orm'
import { unzipSync } from 'fflate'
import sharp from 'sharp'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { catchUpReadableBackups } from './catch-up'
import { forgetLeftCopies } from './computer-record'
import { sanitizeReadableBackupPathPart } from './file-names'
import { dropProjectItems } from './queue'
import { queueReadableBackupDocument } from './queue-documents'
import {
  getReadableBackupStatus,
  runReadableBackupNow,
  updateReadableBackupSettings,
} from './requests'
import { drainReadableBackups, runWorker } from './worker'

const workspace = workspacePerTest()
/**
 * The helpers below look at these two when they are called, so a test that assigns another project
 * or folder redirects them as well.
 */
let projectId: number
let destination: string

/**
 * Also called within tests, to go on with a second project; `projectId` then means that one.
 */
async function startProject(name: string) {
  projectId = insertProject({ name }).id
  await updateReadableBackupSettings(projectId, { enabled: true, destinationPath: destination })
}

beforeEach(async () => {
  // Several tests provoke failures that are logged, and these would clutter the output.
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
  // Two levels below the workspace's folder, so that a copy which climbed out of its place would
  // still land where a test can list it.
  destination = join(workspace.projectPath, 'drive', 'copies')
  await startProject('Tides')
})

afterEach(() => {
  // One test replaces the timers. Without this, a failure in it would leave the tests after it
  // waiting on a clock that stands still.
  vi.useRealTimers()
  // The queue lives in the module and outlasts the database of a test; what is left in it would be
  // counted or written by the next one.
  dropProjectItems(projectId)
})

/**
 * Paths relative to `folder`, documents only: the manifest and the pictures are not listed.
 */
const files = (folder = destination) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter(name => /\.(md|docx)$/.test(name))
    .sort()
/**
 * Looks below "Tides" whatever the current project is called.
 */
const read = (path: string) => readFileSync(join(destination, 'Tides', path), 'utf8')
const status = () => getReadableBackupStatus(projectId)

/**
 * Without an `id` a new segment is made; with one its text is replaced. The name becomes the title
 * in the text, and the file is named after it.
 */
async function write(name: string, words: string, id = createSegment(projectId).id) {
  await updateSegment({ id, description: titledDoc(name, words) })
  return id
}

function writeNoteYesterday(name: string): number {
  const { id } = createNote(projectId, doc(paragraph(name)))
  // Notes have no revisions, so the time of the last change tells which text is newer. A day's
  // distance makes a later edit in the same test clearly newer.
  const updated_at = new Date(Date.now() - 86_400_000)
  getDb().update(notesTable).set({ updated_at }).where(eq(notesTable.id, id)).run()
  return id
}

// ".." would lead out of its folder: each dot becomes an underscore and one more goes in front,
// which gives three. Three dots are an ordinary name and stay. The last case is cut twice: to 120
// characters, which are 360 bytes in UTF-8, and then by bytes to 78 characters, or 234 bytes.
it.each([
  [' a/b: c?  d ', 'ab c d'],
  ['???', 'Untitled'],
  ['..', '___'],
  ['.', '__'],
  ['...', '...'],
  ['con.txt', '_con.txt'],
  ['海'.repeat(130), '海'.repeat(78)],
])('names a file for %j', (name, expected) => {
  expect(sanitizeReadableBackupPathPart(name)).toBe(expected)
})

it('copies every kind of document with what it is tied to', async () => {
  // The description is plain text instead of a rich document, and must reach the copy all the
  // same.
  const mara = insertConcept(projectId, { description: 'Plain text of old' })
  const chapter = await write('Ebb', 'Low water.')
  // Has the same name as the chapter before it, so its copy has to move on to "Ebb 2".
  await write('Ebb', 'Namesake.')
  const type = getDb()
    .insert(relationshipTypesTable)
    .values({ project_id: projectId, name: 'Scene', source_label: 'Appears in' })
    .returning()
    .get()
  getDb()
    .insert(relationshipsTable)
    .values({
      source_id: mara.id,
      target_type: 'segment',
      target_id: chapter,
      type_id: type.id,
      notes: 'Briefly.',
    })
    .run()
  getDb()
    .insert(notesTable)
    .values({
      project_id: projectId,
      content: JSON.stringify(doc(title('Check tides'), paragraph('Twice.'))),
    })
    .run()
  await updateReadableBackupSettings(projectId, { docxEnabled: true })
  expect(await runReadableBackupNow(projectId)).toMatchObject({ pendingCount: 0, lastError: null })
  // "Ebb 2" comes before "Ebb" because the full paths are sorted, and a space sorts before the dot
  // of the extension.
  expect(files().filter(name => name.endsWith('.docx'))).toEqual(
    ['Concepts/Mara', 'Notes/Check tides', 'Segments/Ebb 2', 'Segments/Ebb'].map(
      name => `Tides/${name}.docx`,
    ),
  )
  expect(read('Segments/Ebb 2.md')).toBe('# Ebb\n\nNamesake.\n')
  // The heading appears twice: once as the name of the copy, once as the title inside the note's
  // own text.
  expect(read('Notes/Check tides.md')).toBe('# Check tides\n\n# Check tides\n\nTwice.\n')
  // Mara has no aliases, attributes or references, so those headings are missing. The notes end in
  // a full stop already and get no second one.
  expect(read('Concepts/Mara.md')).toBe(
    '# Mara\n\n## Relationships\n- Mara -> Ebb: Appears in (Scene). Notes: Briefly.\n\nPlain text of old\n',
  )
})

it('tells on each page what its own concept is to the other', async () => {
  const [mirabel, corbin] = ['Mirabel', 'Corbin'].map(name => createConcept(projectId, null, name))
  // An attribute without a value must not show: Corbin's copy below has no section for attributes.
  addAttribute({ type: 'concept', id: corbin!.id }, 'Language', '')
  const labels = { name: 'Ownership', source_label: 'Belongs to', target_label: 'Owns' }
  const type_id = getDb()
    .insert(relationshipTypesTable)
    .values({ project_id: projectId, ...labels })
    .returning()
    .get().id
  const ends = { source_id: mirabel!.id, target_id: corbin!.id }
  getDb()
    .insert(relationshipsTable)
    .values({ ...ends, type_id })
    .run()
  await runReadableBackupNow(projectId)
  expect([read('Concepts/Mirabel.md'), read('Concepts/Corbin.md')]).toEqual([
    '# Mirabel\n\n## Relationships\n- Mirabel -> Corbin: Belongs to (Ownership).\n',
    '# Corbin\n\n## Relationships\n- Corbin -> Mirabel: Owns (Ownership).\n',
  ])
  // Neither change touches Corbin himself. His copy is written again because it names Mirabel and
  // uses the label of the type.
  await renameConcept(mirabel!.id, 'Mira')
  updateRelationshipType(type_id, { target_label: 'Rules' })
  await runWorker()
  expect(read('Concepts/Corbin.md')).toContain('- Corbin -> Mira: Rules (Ownership).')
})

it.each([
  ['a picture of the gallery', true],
  ['a picture that was dropped or pasted', false],
])('puts %s beside the text, and into Word files', async (_, isStored) => {
  const png = await sharp({ create: { width: 9, height: 6, channels: 3, background: 'teal' } })
    .png()
    .toBuffer()
  // The first part of the stored address is the project's folder, and `%20` in it stands for the
  // space in the file's name.
  const images = join(dirname(workspace.databasePath), '1', 'images')
  mkdirSync(images, { recursive: true })
  writeFileSync(join(images, 'the bay.png'), png)
  const address = 'uploaded-image://1/images/the%20bay.png'
  const src = isStored ? address : `data:image/png;base64,${png.toString('base64')}`
  const { id: imageId } = insertImage(projectId, { url: address })
  const picture = (src: string) => ({ type: 'image', attrs: { src, alt: 'The bay', imageId } })
  const text = doc(
    title('Ebb'),
    picture(src),
    picture('uploaded-image://1/images/gone.png'),
    paragraph('Low water.'),
  )
  await updateReadableBackupSettings(projectId, { docxEnabled: true })
  // Inside a folder the copy lies one level deeper, so the link to the pictures has to climb
  // correctly.
  const folder = createFolder(projectId)
  const { id } = createSegment(projectId, folder.id)
  await updateSegment({ id, description: text })
  await runWorker()

  const [path] = files().filter(file => file.endsWith('Ebb.md'))
  const copy = join(destination, path!)
  // Takes what stands between the heading and the picture, and the place the picture points to.
  // The `s` flag lets the dot match line breaks.
  const [, before, link] =
    /^# Ebb(.*?)!\[The bay\]\((.*?)\)/s.exec(readFileSync(copy, 'utf8')) ?? []
  // Only the blank line: links to pictures are not listed as references, which would stand here.
  expect(before).toBe('\n\n')
  // The link is followed from the folder of the copy, as a Markdown reader would do.
  expect(readFileSync(join(dirname(copy), link!)).equals(png)).toBe(true)
  // A Word file is a zip archive. One picture is expected in it, as the missing one is left out.
  const word = unzipSync(readFileSync(copy.replace(/md$/, 'docx')))
  expect(Object.keys(word).filter(name => name.endsWith('.png'))).toHaveLength(1)
})

it('follows renames into the documents that link there, and moves in the tree', async () => {
  const target = await write('Ebb', 'Low water.')
  // The label is the name at the time of writing and goes stale with the rename below.
  const mention = {
    type: 'entityMention',
    attrs: { entityType: 'segment', entityId: target, labelSnapshot: 'Ebb' },
  }
  await updateSegment({
    id: createSegment(projectId).id,
    description: doc(title('Flood'), paragraph(mention)),
  })
  // The copies must exist under the old name first, or the rename would have nothing to follow.
  await runWorker()
  await renameSegment(target, 'Slack')
  await runWorker()
  expect(read('Segments/Flood.md')).toContain('- Links to segment: Slack')
  const folder = createFolder(projectId)
  moveFileTreeItem('segment', target, folder.id)
  await runWorker()
  updateFolder({ id: folder.id, name: 'Act I' })
  await drainReadableBackups()
  // Copies at earlier paths are not removed, so the one in the folder's former name is there
  // beside the new one.
  expect(files()).toEqual(
    expect.arrayContaining([
      `Tides/Segments/${folder.name}/Slack.md`,
      'Tides/Segments/Act I/Slack.md',
    ]),
  )
})

it('follows a concept through its attributes, its type and the name of that type', async () => {
  const mara = { type: 'concept', id: createConcept(projectId, null, 'Mara').id } as const
  await runWorker()
  expect(read('Concepts/Mara.md')).toBe('# Mara\n')
  const age = addAttribute(mara, 'Age', '31')
  addAttribute(mara, 'Born', '', { attribute_type: 'date', start_year: 1204 })
  await runWorker()
  updateAttribute(age.id, { value: '32' })
  await runWorker()
  expect(read('Concepts/Mara.md')).toBe('# Mara\n\n## Attributes\n- Age: 32\n- Born: 1204\n')
  const people = createType(projectId, 'People')
  moveConceptToType(mara.id, people.id)
  await runWorker()
  updateType(people.id, { name: 'Sailors' })
  await runWorker()
  // One copy for each place the concept has had: without a type, under the type's first name, and
  // under its new one.
  expect(files()).toEqual(
    ['Mara', 'People/Mara', 'Sailors/Mara'].map(name => `Tides/Concepts/${name}.md`),
  )
})

it('follows the calendar, and the date that another counts from', async () => {
  const scene = { type: 'segment', id: createSegment(projectId).id } as const
  const mara = { type: 'concept', id: createConcept(projectId, null, 'Mara').id } as const
  // The date belongs to a segment, whose copy doesn't list attributes; only the concept that
  // counts from it has to be written again.
  const flood = addAttribute(scene, 'Flood', '', { attribute_type: 'date', start_year: 7 })
  addAttribute(mara, 'Born', '', {
    attribute_type: 'date',
    relative_source_attribute_id: flood.id,
    relative_source_endpoint: 'start',
    relative_direction: 'before',
    relative_duration: { years: 30 },
  })
  await runWorker()
  // There is no year 0: six years before 7 is the year 1, the seventh step leads to -1, and the
  // thirtieth to -24.
  expect(read('Concepts/Mara.md')).toContain('- Born: -24\n')
  // A backward era changes only how the date is written, not the date: -24 becomes 24 of that era.
  const era = createEra({ projectId, name: 'Low Water', isBackward: true })
  await runWorker()
  expect(read('Concepts/Mara.md')).toContain('- Born: 24 Low Water\n')
  // Changes the source alone. Counting from 8 ends one year later, at -23.
  updateAttribute(flood.id, { start_year: 8 })
  await runWorker()
  expect(read('Concepts/Mara.md')).toContain('- Born: 23 Low Water\n')
  deleteEra(era.id)
  await runWorker()
  expect(read('Concepts/Mara.md')).toContain('- Born: -23\n')
})

it('follows the new address of a link', async () => {
  const attrs = { href: 'https://a.test/tides' }
  const told = paragraph({ type: 'text', text: 'Tables', marks: [{ type: 'link', attrs }] })
  await updateSegment({ id: createSegment(projectId).id, description: doc(title('Ebb'), told) })
  await runWorker()
  const [link] = getProjectExternalLinks(projectId)
  // The text itself still holds the former address; the copy has to show the one stored for the
  // link.
  updateExternalLink(link!.id, { url: 'https://b.test/tides' })
  await runWorker()
  expect(read('Segments/Ebb.md')).toContain('[Tables](https://b.test/tides')
})

it('calls people what their mentions show today, also after a restart', async () => {
  const { id: entityId } = createConcept(projectId, null, 'Anna Maria')
  const alias = addConceptAlias(entityId, 'Bell')
  // Both mentions carry the same old label, so a copy that printed the label instead of looking up
  // the name would fail the comparison.
  const mention = (attrs: object) => ({
    type: 'entityMention',
    attrs: { entityType: 'concept', entityId, labelSnapshot: 'Anna Maria', ...attrs },
  })
  const told = paragraph(
    'Only ',
    mention({}),
    ' and ',
    mention({ aliasId: alias.id, displayMode: 'alias' }),
  )
  await updateSegment({ id: createSegment(projectId).id, description: doc(title('Ebb'), told) })
  createNote(projectId, doc(paragraph('Ask'), told))
  await runWorker()
  // The last line is the text. The sections before it list the names as well and would blur the
  // comparison.
  const copies = () =>
    [read('Segments/Ebb.md'), read('Notes/Ask.md')].map(copy => copy.trim().split('\n').at(-1))
  expect(copies()).toEqual(Array(2).fill('Only Anna Maria and Bell'))

  await renameConcept(entityId, 'Anna')
  await runWorker()
  expect(copies()).toEqual(Array(2).fill('Only Anna and Bell'))
  updateConceptAlias(alias.id, { name: 'Keeper' })
  // Without its queue the alias's new name can only be found by comparing, as at a start of the
  // program.
  dropProjectItems(projectId)
  await catchUpReadableBackups()
  expect(copies()).toEqual(Array(2).fill('Only Anna and Keeper'))
})

it('writes nothing outside the chosen folder for a project named ".."', async () => {
  await startProject('..')
  await write('..', 'Words.')
  await runWorker()
  // Lists from the workspace's folder, two levels up, so a file written outside the chosen folder
  // would appear here. The project and the segment both turn into three underscores.
  expect(files(workspace.projectPath)).toEqual(['drive/copies/___/Segments/___.md'])
})

it('reports an unplugged folder, does not create it, and catches up when it is back', async () => {
  // Stands for a drive that was unplugged.
  renameSync(destination, `${destination}-away`)
  await write('Ebb', 'Low water.')
  await runWorker()
  // Creating it would put copies where the drive is usually mounted, and hide that it is missing.
  expect(existsSync(destination)).toBe(false)
  // The failed document still counts as pending, because it is kept for the next run.
  expect(status()).toMatchObject({
    pendingCount: 1,
    lastError: expect.stringContaining('not available'),
    initialSyncStatus: 'paused',
  })
  renameSync(`${destination}-away`, destination)
  // Nothing was edited in between: the run itself takes up what failed before.
  await runWorker()
  expect(read('Segments/Ebb.md')).toContain('Low water.')
  expect(status()).toMatchObject({ pendingCount: 0, lastError: null, initialSyncStatus: 'idle' })
})

it('goes on with the same files after the folder was moved', async () => {
  const id = await write('Ebb', 'Low water.')
  await runWorker()
  const moved = `${destination}-moved`
  renameSync(destination, moved)
  destination = moved
  await updateReadableBackupSettings(projectId, { destinationPath: moved })
  await write('Ebb', 'High water.', id)
  await runWorker()
  // Recorded paths are compared only by the part below the chosen folder. Compared in full, the
  // file would pass for a stranger's, and an "Ebb 2" would appear.
  expect(files()).toEqual(['Tides/Segments/Ebb.md'])
  expect(read('Segments/Ebb.md')).toContain('High water.')
})

it.each([
  ['goes on with the settings of an earlier release', () => destination, true],
  ['is not set up where the folder of an earlier release is missing', () => 'D:\\Copies', false],
])('%s', (_, folder, enabled) => {
  projectId = insertProject({ name: 'From elsewhere' }).id
  // Written straight into the table, past the checks that choosing a folder goes through.
  const row = { project_id: projectId, enabled: 1, destination_path: folder(), docx_enabled: 1 }
  getDb().insert(readableBackupSettingsTable).values(row).run()
  const destinationPath = enabled ? destination : null
  // The formats are kept even where the folder is dropped, so they needn't be chosen again.
  expect(status()).toMatchObject({ enabled, destinationPath, formats: { docx: true } })
})

it('lets a document be corrected in its copy, and goes on beside that', async () => {
  const id = await write('Ebb', 'Low water.')
  const note = createNote(projectId, doc(paragraph('Ask'))).id
  await runWorker()
  // Changes the file behind the program's back, so it no longer matches what was written there.
  const correct = (path: string) =>
    writeFileSync(join(destination, 'Tides', path), 'Written on the train.')
  correct('Segments/Ebb.md')
  correct('Notes/Ask.md')
  await write('Ebb', 'High water.', id)
  updateNote(note, { content: doc(paragraph('Ask'), paragraph('Her?')) })
  await runWorker()
  // A second change must go on in "Ebb 2" and not open an "Ebb 3" beside it.
  await write('Ebb', 'Slack water.', id)
  await runWorker()
  expect([read('Segments/Ebb.md'), read('Notes/Ask.md')]).toEqual(
    Array(2).fill('Written on the train.'),
  )
  expect(read('Segments/Ebb 2.md')).toContain('Slack water.')
  // Two documents with two files each: the corrected one and the one that goes on.
  expect(files()).toHaveLength(4)
  expect(status().leftCopies).toEqual(['Tides/Segments/Ebb.md', 'Tides/Notes/Ask.md'])
  forgetLeftCopies(projectId)
  // Catching up must not report the same files once more after the writer has dismissed them.
  await catchUpReadableBackups()
  expect(status().leftCopies).toEqual([])
})

it('leaves the copies of a newer text that a restored backup knows only from sync', async () => {
  const ebb = await write('Ebb', 'Monday.')
  const monday = await createBackup('Monday', '1', { kind: 'manual' })
  // Two texts newer than the backup; the copy on disk ends up with the second.
  for (const day of ['Tuesday', 'Wednesday']) await write('Ebb', `${day}.`, ebb)
  await runWorker()
  // The callback gets the database that was replaced and records its history, so the restored
  // workspace knows of the newer texts without holding them.
  await restoreBackup(monday.id, '1', async ({ replacedDatabase }) =>
    recordReplacedHistory(replacedDatabase!),
  )
  await catchUpReadableBackups()
  expect(read('Segments/Ebb.md')).toContain('Wednesday.')
  // The newer copy stays, and the new text gets a file of its own, which the next edit then
  // continues.
  await write('Ebb', 'Written after the restore.', ebb)
  await runWorker()
  expect(read('Segments/Ebb.md')).toContain('Wednesday.')
  expect(read('Segments/Ebb 2.md')).toContain('Written after the restore.')
  await write('Ebb', 'And on.', ebb)
  await runWorker()
  expect(read('Segments/Ebb 2.md')).toContain('And on.')
})

it('leaves the copies of a newer text when the workspace goes back to a backup', async () => {
  const [ebb, flood] = [await write('Ebb', 'Monday.'), await write('Flood', 'Monday.')]
  // Dated back so that Tuesday's edit is certain to have a later time than the text in the backup.
  const note = writeNoteYesterday('Ask')
  const monday = await createBackup('Monday', '1', { kind: 'manual' })
  await write('Ebb', 'Tuesday.', ebb)
  await write('Flood', 'Tuesday.', flood)
  updateNote(note, { content: doc(paragraph('Ask'), paragraph('Tuesday.')) })
  await runWorker()
  const tuesday = await createBackup('Tuesday', '1', { kind: 'manual' })

  // Here nothing is recorded of the replaced database: the workspace simply doesn't know the texts
  // in the folder.
  await restoreBackup(monday.id, '1')
  await catchUpReadableBackups()
  const newer = ['Segments/Ebb.md', 'Segments/Flood.md', 'Notes/Ask.md']
  for (const path of newer) expect(read(path)).toContain('Tuesday.')
  // Three files and no more: catching up doesn't write the older texts beside the newer ones.
  expect(files()).toHaveLength(3)
  expect(status().leftCopies).toEqual(newer.map(path => `Tides/${path}`))
  await write('Ebb', 'Written after the restore.', ebb)
  await runWorker()
  expect(read('Segments/Ebb.md')).toContain('Tuesday.')
  expect(read('Segments/Ebb 2.md')).toContain('Written after the restore.')

  // Now the workspace knows Tuesday's texts again, so Flood goes on in its own file. "Ebb 2" holds
  // words that this workspace lacks, and stays untouched.
  await restoreBackup(tuesday.id, '1')
  await catchUpReadableBackups()
  await write('Flood', 'Wednesday.', flood)
  await runWorker()
  expect(read('Segments/Flood.md')).toContain('Wednesday.')
  expect(read('Segments/Ebb 2.md')).toContain('Written after the restore.')
})

it('keeps the newer copy of a note when only notes were written since the backup', async () => {
  const [ask, tell] = [writeNoteYesterday('Ask'), writeNoteYesterday('Tell')]
  const monday = await createBackup('Monday', '1', { kind: 'manual' })
  const add = (id: number, name: string, words: string) =>
    updateNote(id, { content: doc(paragraph(name), paragraph(words)) })
  add(ask, 'Ask', 'Tuesday.')
  add(tell, 'Tell', 'Tuesday.')
  await runWorker()
  const tuesday = await createBackup('Tuesday', '1', { kind: 'manual' })

  await restoreBackup(monday.id, '1')
  await catchUpReadableBackups()
  expect(files()).toHaveLength(2)
  // This edit is later than the one in the copy, so the time alone would now call the copy old. It
  // has to be remembered as newer from the catch-up before.
  add(ask, 'Ask', 'After the restore.')
  await runWorker()
  expect(read('Notes/Ask.md')).toContain('Tuesday.')
  expect(read('Notes/Ask 2.md')).toContain('After the restore.')

  await restoreBackup(tuesday.id, '1')
  await catchUpReadableBackups()
  add(tell, 'Tell', 'Wednesday.')
  await runWorker()
  // Tell was not edited in between, and after the return to Tuesday its copy is continued in
  // place.
  expect(read('Notes/Tell.md')).toContain('Wednesday.')
})

it('gives each computer that writes into the folder a place of its own', async () => {
  const id = await write('Ebb', 'On the desktop.')
  await runWorker()
  const desktop = getSetupStore().get('readableCopiesComputer')!
  // From here on the same workspace acts as a second computer that uses the same folder.
  getSetupStore().set('readableCopiesComputer', 'Laptop')
  await updateReadableBackupSettings(projectId, { docxEnabled: true })
  await write('Ebb', 'On the laptop.', id)
  await runWorker()
  // The desktop is back under its stored name. That name is kept apart from the device folder, so
  // the change on the next line must not cost it its place.
  getSetupStore().set('readableCopiesComputer', desktop)
  rotateBackupCopyDeviceFolder() // as sync does after an older workspace was put back
  await write('Ebb', 'At home again.', id)
  await runWorker()
  expect(read('Segments/Ebb.md')).toContain('At home again.')
  expect(read('Laptop/Segments/Ebb.md')).toContain('On the laptop.')
  // Two formats for each of the two computers.
  expect(files()).toHaveLength(4)
})

it('goes on with the copies of the computer before this one, when their folder is chosen here', async () => {
  const id = await write('Ebb', 'On the old computer.')
  await runWorker()
  await updateReadableBackupSettings(projectId, { enabled: false })
  // A new computer with the same book: the documents have the same uuids, by which the manifest is
  // recognized as its own.
  getSetupStore().set('readableCopiesComputer', 'New')
  // Choosing the folder is what takes over the copies. Without that step this computer would write
  // into a folder called "New".
  await updateReadableBackupSettings(projectId, { enabled: true, destinationPath: destination })
  await write('Ebb', 'On the new one.', id)
  await runWorker()
  expect(files()).toEqual(['Tides/Segments/Ebb.md'])
  expect(read('Segments/Ebb.md')).toContain('On the new one.')
})

// The last column holds the formats that must be there in the end. For "off" it is empty, so that
// case checks only that the settings hold.
it.each([
  ['off', () => ({ enabled: false }), []],
  ['another folder', () => ({ destinationPath: `${destination}-moved` }), ['md']],
  ['another format', () => ({ docxEnabled: true }), ['docx', 'md']],
])('lets %s hold that was chosen while copies were being written', async (_, choose, formats) => {
  const names = ['Ebb', 'Flood', 'Slack']
  for (const name of names) await write(name, 'Low water.')
  // Not awaited, so that the choice below falls into the middle of the run.
  const running = runWorker()
  // `read` throws until the first copy exists, and `waitFor` tries again each millisecond to leave
  // the other two unwritten if possible.
  await vi.waitFor(() => read('Segments/Ebb.md'), { interval: 1 })
  const chosen = await updateReadableBackupSettings(projectId, choose())
  await running
  // The first run may have ended with the former choice; the second writes what the new one has
  // queued.
  await runWorker()
  // A run that saved the settings it had started with would undo the choice here.
  expect(status()).toMatchObject(chosen)
  const copies = names.flatMap(name => formats.map(format => `Tides/Segments/${name}.${format}`))
  expect(files(`${chosen.destinationPath}`)).toEqual(expect.arrayContaining(copies))
})

it('writes beside the copies of another workspace with a book of the same name', async () => {
  await write('Ebb', 'The first book.')
  await runWorker()
  const computer = getSetupStore().get('readableCopiesComputer')!
  const other = createTestWorkspace()
  // Gives the second workspace the same computer name. Otherwise its copies would go into a folder
  // of their own, and the two books wouldn't meet.
  getSetupStore().set('readableCopiesComputer', computer)
  await startProject('Tides')
  await write('Ebb', 'The second book.')
  await runWorker()
  other.close()
  expect(read('Segments/Ebb.md')).toContain('The first book.')
  // Documents are recorded by uuid, so the first book's file isn't taken for this one's, although
  // project, title and path agree.
  expect(read('Segments/Ebb 2.md')).toContain('The second book.')
})

it('keeps the error of one document while others succeed', async () => {
  mkdirSync(join(destination, 'Tides'))
  // A file where the folder for concepts should be makes that one document fail, while segments
  // can still be written.
  writeFileSync(join(destination, 'Tides', 'Concepts'), 'a file in the way')
  insertConcept(projectId)
  await expect(runReadableBackupNow(projectId)).rejects.toThrow('already called “Concepts”')
  await write('Ebb', 'Low water.')
  await runWorker()
  // The success of the segment must not wipe out the error, as the concept is still owed.
  expect(status()).toMatchObject({
    pendingCount: 1,
    lastError: expect.stringContaining('already called'),
  })
  expect(files()).toEqual(['Tides/Segments/Ebb.md'])
})

it('catches up at the start with what differs, and touches nothing else', async () => {
  const [changed, gone] = [await write('Changed', 'Old.'), await write('Gone', 'Old.')]
  await write('Lost', 'Old.')
  await write('Same', 'Old.')
  await runWorker()
  // The inode stays the same as long as the file is not replaced, which shows that the copy was
  // left alone even if its content would be equal.
  const inode = () => statSync(join(destination, 'Tides/Segments/Same.md')).ino
  const before = inode()
  await write('Changed', 'New.', changed)
  deleteSegment(gone)
  rmSync(join(destination, 'Tides/Segments/Lost.md'))
  // Forgets the edits, so that the differences must be found by comparing.
  dropProjectItems(projectId)
  await catchUpReadableBackups()
  // Four files: the changed one, the lost one written again, the untouched one, and that of the
  // deleted segment, which is only noted in the manifest.
  expect([read('Segments/Changed.md'), files().length, inode()]).toEqual([
    '# Changed\n\nNew.\n',
    4,
    before,
  ])
  expect(JSON.parse(read('_manifest.json')).deletedEntities).toMatchObject([{ entityId: gone }])
  // With nothing left to do, a second round may not write a single row.
  const changes = readOpenDatabaseChangeCount()
  await catchUpReadableBackups()
  expect(readOpenDatabaseChangeCount()).toBe(changes)
})

it('tells how far a copy of the whole project has come', async () => {
  await write('Ebb', 'Low water.')
  await write('Flood', 'High water.')
  let isRunning = true
  // `finally` ends the loop below also when the run fails; the error then surfaces where `run` is
  // awaited.
  const run = runReadableBackupNow(projectId).finally(() => {
    isRunning = false
  })
  const seen: unknown[] = []
  // at every turn, as the second text is soon copied
  for (; isRunning; await new Promise(setImmediate)) seen.push(status())
  // Somewhere in between, one of two must have been reported as done; at the end the counters are
  // back at 0.
  expect(seen).toContainEqual(
    expect.objectContaining({
      initialSyncStatus: 'running',
      initialSyncTotal: 2,
      initialSyncCompleted: 1,
    }),
  )
  expect(await run).toMatchObject({ initialSyncStatus: 'idle', initialSyncTotal: 0 })
})

it('writes no row while a restore is running', async () => {
  await write('Ebb', 'Low water.')
  let run: Promise<void> | undefined
  // Holds the place of a restore: as long as this function hasn't returned, the worker may write
  // files but no rows.
  await runBackupOperation(async () => {
    const changes = readOpenDatabaseChangeCount()
    run = runWorker()
    // The manifest shows that the run has got as far as its files. The number is the time limit,
    // 30 seconds.
    await vi.waitFor(() => read('_manifest.json'), 30_000)
    expect(readOpenDatabaseChangeCount()).toBe(changes)
  })
  // Awaited only after the operation, because the run saves its outcome once that is over; waiting
  // inside would block both.
  await run
  expect(status().lastSuccessAt).not.toBeNull()
})

it('starts at the latest two minutes after the first of a stream of edits', async () => {
  const { id } = insertSegment(projectId)
  // Empties the queue, so that the clock below starts with the first edit of the loop.
  await runWorker()
  // Only these are replaced; everything else the worker waits for goes on in real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  // Six edits, at 0, 20, 40, 60, 80 and 100 seconds. Each puts the start off again, so the worker
  // is still idle at the beginning of every round; after the sixth, 120 seconds have passed and
  // the limit applies.
  for (let seconds = 0; seconds < 120; seconds += 20) {
    expect(status().isRunning).toBe(false)
    queueReadableBackupDocument({ type: 'segment', id })
    vi.advanceTimersByTime(20_000)
  }
  expect(status().isRunning).toBe(true)
  // Lets the run finish before the test's database goes away.
  await runWorker()
})

it('copies an imported text that nobody has edited yet', async () => {
  // No edit follows, so the import itself has to queue the text.
  importSegment({ projectId, name: 'Ebb', description: titledDoc('Ebb', 'Low water.') })
  await runWorker()
  expect(read('Segments/Ebb.md')).toContain('Low water.')
})

it('copies what is there already when it is switched on or gets another format', async () => {
  await updateReadableBackupSettings(projectId, { enabled: false })
  // Written while the copies are off, so it isn't queued. Switching on must find it.
  await write('Ebb', 'Low water.')
  await updateReadableBackupSettings(projectId, { enabled: true })
  await runWorker()
  expect(files()).toEqual(['Tides/Segments/Ebb.md'])
  // The Markdown copy is up to date, yet the document has to be taken up again for the format that
  // is missing.
  await updateReadableBackupSettings(projectId, { docxEnabled: true })
  await runWorker()
  expect(files()).toEqual(['Tides/Segments/Ebb.docx', 'Tides/Segments/Ebb.md'])
})

it('refuses to be on without a format, and forgets its queue when switched off', async () => {
  // Word files are off by default, so without Markdown no format would be left.
  await expect(updateReadableBackupSettings(projectId, { markdownEnabled: false })).rejects.toThrow(
    'at least one',
  )
  await write('Ebb', 'Low water.')
  await updateReadableBackupSettings(projectId, { enabled: false })
  // Ebb was queued and is dropped with the switch; Flood must not be queued at all.
  await write('Flood', 'High water.')
  expect(status().pendingCount).toBe(0)
})
