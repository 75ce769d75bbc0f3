/*
 * Checks that a text is never lost when a save meets trouble: a rival editor, a locked database, a
 * full disk, a database file that was moved or replaced, or a damaged search index. The tests
 * drive the route handlers as an editor would and then compare two places, the stored segment and
 * the recovery copies. A refused text must be in a copy, and a later successful save must clear
 * the copies of that editor. Harm is done to real files in a workspace made for each test.
 */
import {
  copyFileSync,
  cpSync,
  readFileSync,
  renameSync,
  rmSync,
  truncateSync,
  writeFileSync,
} from 'node:fs'
import { dirname } from 'node:path'
import { initializeEditorRecoveryRuntime } from '@main/api/editor-save/recovery-copies'
import {
  clearDbInstance,
  getSqliteConnection,
  readOpenDatabaseChangeCount,
} from '@main/db/database'
import { assertDatabaseIntegrity } from '@main/db/integrity'
import { openSqliteDatabase } from '@main/db/open-database'
import { damageTables } from '@main/db/testing/damage-tables'
import { insertProject } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { editorRecoveryIpcHandlers } from '@main/routes/editor-recovery'
import { searchIpcHandlers } from '@main/routes/search'
import { segmentIpcHandlers } from '@main/routes/segment'
import { richContentToPlainText } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'

let projectId: number
let id: number

const workspace = workspacePerTest()
beforeEach(() => {
  // The runtime gets the directory above the project, which stays in place when a test takes the
  // project folder away.
  initializeEditorRecoveryRuntime(dirname(workspace.projectPath))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  projectId = insertProject().id
  id = segmentIpcHandlers.createSegment(projectId).id
})
afterEach(() => {
  vi.restoreAllMocks()
})

/** An editor that has the segment open, and goes on from what it saved last. */
function openEditor(editorSessionId: string, segment = id) {
  // Both values are read once, when the editor opens, so two editors opened in a row start from
  // the same head.
  let { branchId, headId } = segmentIpcHandlers.getSegmentById(segment)
  return async (text: string) => {
    const document: RichContentNode = {
      type: 'doc',
      content: [{ type: 'paragraph', content: [{ type: 'text', text }] }],
    }
    const documentBase = { branchId, headId, editorSessionId }
    const saved = await segmentIpcHandlers.updateSegmentContent(segment, document, 1, {
      documentBase,
    })
    // The next save builds on the revision just stored. Without this step an editor would run into
    // a conflict with its own earlier save.
    branchId = saved.branchId ?? 0
    headId = saved.headId ?? 0
  }
}

const storedText = () =>
  richContentToPlainText(segmentIpcHandlers.getSegmentById(id).description, 'asWritten')
const keptTexts = () =>
  editorRecoveryIpcHandlers
    .getEntityEditorRecoveries('segment', id)
    .map(({ content }) => richContentToPlainText(content, 'asWritten'))

// Both editors start from one head. Saving 'Rain' moves it, so 'Fog' is based on an outdated head
// and is refused, while the left editor can go on from its own save.
it('stores the first of two editors and keeps what the other wrote', async () => {
  const saveLeft = openEditor('left')
  const saveRight = openEditor('right')
  await saveLeft('Rain')
  await expect(saveRight('Fog')).rejects.toThrow('EDITOR_SAVE_CONFLICT')
  await saveLeft('Rain again')
  expect(storedText()).toBe('Rain again')
  expect(keptTexts()).toEqual(['Fog'])
})

it('waits for a busy database, with the text in a copy until it is stored', async () => {
  const save = openEditor('left')
  // SQLite now reports a lock at once. Waiting inside the synchronous call would block the thread,
  // and the lock below could never be released.
  getSqliteConnection().pragma('busy_timeout = 0')
  const other = openSqliteDatabase(workspace.databasePath)
  // This takes the write lock without changing anything, so reads still work while the save has to
  // wait.
  other.exec('BEGIN IMMEDIATE')
  const outcome = save('Rain')
  // One turn of the microtask queue lets the save get going; it cannot finish while the lock is
  // held.
  await Promise.resolve()
  expect(keptTexts()).toEqual(['Rain'])
  other.exec('ROLLBACK')
  other.close()
  await outcome
  expect(storedText()).toBe('Rain')
  expect(keptTexts()).toEqual([])
})

it('says that the disk is full, keeps the text, and stores the next one when there is room', async () => {
  const save = openEditor('left')
  await save('Rain')
  const pages = getSqliteConnection().pragma('page_count', { simple: true })
  // The file may not grow beyond its present size, so a text that needs new pages fails as on a
  // full disk.
  getSqliteConnection().pragma(`max_page_count = ${pages}`)
  // 26 characters repeated 20,000 times make 520,000, far more than the free space within existing
  // pages could take.
  const longText = 'Rain fell on the harbour. '.repeat(20_000)
  await expect(save(longText)).rejects.toThrow(/disk/)
  expect(storedText()).toBe('Rain')
  expect(keptTexts()).toEqual([longText])
  getSqliteConnection().pragma('max_page_count = 1000000')
  await save(`${longText}And fog.`)
  expect(storedText()).toBe(`${longText}And fog.`)
  expect(keptTexts()).toEqual([])
})

function takeFolderAway() {
  const away = `${workspace.projectPath} away`
  // Copying and removing matters here: a plain rename would carry the open file along, whereas now
  // the connection holds a file that is no longer at its path.
  cpSync(workspace.projectPath, away, { recursive: true })
  rmSync(workspace.projectPath, { recursive: true })
  return () => renameSync(away, workspace.projectPath)
}

const replaceByCopies =
  (...suffixes: string[]) =>
  () => {
    // The copy is renamed over the original, so the bytes stay the same and only the identity of
    // the file changes.
    for (const path of suffixes.map(suffix => workspace.databasePath + suffix)) {
      copyFileSync(path, `${path}.copy`)
      renameSync(`${path}.copy`, path)
    }
    // Nothing is to be undone, for the copies are the files that the next save should use.
    return () => {}
  }

function emptyDatabase() {
  // The checkpoint moves the log into the main file first, so the bytes read next hold the whole
  // database and can restore it.
  getSqliteConnection().pragma('wal_checkpoint(TRUNCATE)')
  const contents = readFileSync(workspace.databasePath)
  truncateSync(workspace.databasePath)
  return () => writeFileSync(workspace.databasePath, contents)
}

it.each([
  ['the folder is moved to another drive', takeFolderAway],
  ['another program empties the database', emptyDatabase],
  ['database and log are replaced by copies', replaceByCopies('', '-wal')],
  ['the log is replaced by a copy', replaceByCopies('-wal')],
])('fails a save when %s, and stores the next in the file that is there', async (_, harm) => {
  const save = openEditor('left')
  await save('Rain')
  const changes = readOpenDatabaseChangeCount()
  const mend = harm()
  await expect(save('Rain and fog')).rejects.toThrow('moved, deleted or replaced')
  expect(keptTexts()).toEqual(['Rain and fog'])
  // The count must have risen even though the save itself was refused.
  expect(readOpenDatabaseChangeCount()).toBeGreaterThan(changes!)
  mend()
  await save('Rain and fog')
  // Dropping the instance makes the check below read from the file at the path and not through the
  // connection that saved.
  clearDbInstance()
  expect(storedText()).toBe('Rain and fog')
  expect(keptTexts()).toEqual([])
})

const findSegments = (words: string) =>
  searchIpcHandlers.globalSearch(projectId, words).map(({ entity_id }) => entity_id)

/** What a rebuild of the index leaves behind when the program is ended in its midst. */
function interruptRebuild() {
  // SQLite's defensive mode would forbid direct edits of sqlite_master, so it is switched off for
  // this connection.
  const connection = getSqliteConnection().unsafeMode()
  connection.pragma('writable_schema = ON')
  // The pattern needs the underscore after 'fts', so it takes the shadow tables and leaves the
  // entry of search_index_fts itself.
  connection.exec(
    `DELETE FROM sqlite_master WHERE type = 'table' AND name GLOB 'search_index_fts_*'`,
  )
  clearDbInstance()
}

it.each([
  ['has damaged words', () => damageTables(workspace.databasePath, 'search_index_fts_data')],
  ['is damaged all over', () => damageTables(workspace.databasePath, 'search_index_fts_*')],
  ['was about to be rebuilt', interruptRebuild],
])('stores a text although the search index %s, and finds every text again', async (_, harm) => {
  // This segment is not saved again after the harm. Finding 'harbour' later therefore shows that
  // the index was refilled from all stored texts and not just from the one being saved.
  const other = segmentIpcHandlers.createSegment(projectId).id
  await openEditor('right', other)('Harbour')
  const save = openEditor('left')
  await save('Rain')
  harm()
  await save('Rain and fog')
  expect(storedText()).toBe('Rain and fog')
  expect(keptTexts()).toEqual([])
  expect(findSegments('fog')).toEqual([id])
  expect(findSegments('harbour')).toEqual([other])
  clearDbInstance()
  expect(() => assertDatabaseIntegrity(workspace.databasePath, 'source')).not.toThrow()
})

it('leaves a database alone in which more than the search index is damaged', async () => {
  const save = openEditor('left')
  await save('Rain')
  damageTables(workspace.databasePath, 'search_index_fts_data')
  damageTables(workspace.databasePath, 'labels')
  // Taken after the damage, so that any attempt at repair would show as a difference in the bytes.
  const before = readFileSync(workspace.databasePath)
  await expect(save('Rain and fog')).rejects.toThrow('Try restoring from a backup')
  expect(keptTexts()).toEqual(['Rain and fog'])
  // The connection is let go before the file is compared, so that nothing is left pending in it.
  clearDbInstance()
  expect(readFileSync(workspace.databasePath).equals(before)).toBe(true)
})
