/*
 * Runs as a child process that plays one computer: it opens the folder named by its first
 * argument, then answers messages of the form [command, ...arguments] from its parent. Each
 * message is answered with either `result` or `failure`, and a command that throws leaves the
 * process running for the next one. All commands work on the one open workspace, and nothing
 * queues them, so the parent has to wait for an answer before it sends more. Random choices come
 * from a seed in the message, while `inspect` reports hashes, media, settings and marks for
 * comparison.
 */
import { join } from 'node:path'
import { addEntityLabel } from '@main/api/label/assign-labels'
import { createLabel } from '@main/api/label/change-labels'
import { createNote } from '@main/api/note/change-notes'
import { deleteSegment, renameSegment } from '@main/api/segment/change-segment'
import { createBackup, listBackups, restoreBackup } from '@main/backup/backups'
import { getSqliteConnection } from '@main/db/database'
import { getDatabasePath } from '@main/db/database-path'
import { assertDatabaseIntegrity } from '@main/db/integrity'
import { READ_ONLY, type SqliteConnection, withSqliteDatabase } from '@main/db/open-database'
import { insertImage } from '@main/db/testing/rows'
import { updateReadableBackupSettings } from '@main/readable-backup/requests'
import { WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import { readWorkspaceUuid } from '@main/sync/format/database-facts'
import { listWorkspaceMedia } from '@main/sync/media/list-media'
import { createRemoteRevisionReader } from '@main/sync/merge/remote-revisions'
import { publishWorkspaceSnapshot } from '@main/sync/publish/publish-pass'
import { chooseSyncVersion } from '@main/sync/pull/choose-version'
import { recordRestoreForSync } from '@main/sync/state/database-replaced'
import { getOwnDevice } from '@main/sync/state/sync-folder'
import { addChapter, linesOf, query, saveBlocks, toBlock } from '@main/sync/testing/chapters'
import { pull, switchTo, writeMedia } from '@main/sync/testing/computers'
import { hashString } from '@main/utils/hash'
import type { RichContentNode } from '@shared/content/rich-content'
import { doc, node, paragraph, withAttrs } from '@shared/content/testing/documents'
import type { SyncVersionChoice } from '@shared/sync/sync-status'
import { changeSettings, readSettings } from './settings'
import { type Random, seededRandom } from './soak'

/** One computer of the sync soak: a process of its own, so that it can be killed and have its own clock. */
const commands = {
  /** Saves a paragraph that holds the mark. */
  write,
  arrange,
  furnish,
  changeSettings: (value: number) => changeSettings(getOwnDevice(), value),
  // The copies go into this computer's own folder, the same argument that was opened at the start.
  turnOnCopies: async () => {
    const projectId = currentProject()
    const destinationPath = join(process.argv[2] ?? '', 'copies')
    await updateReadableBackupSettings(projectId, { enabled: true, destinationPath })
  },
  publish: async () => (await publishWorkspaceSnapshot()).status,
  pull: pullAndAnswer,
  backUp: async () => void (await createBackup('By hand', '1', { kind: 'manual' })),
  // The seed picks among backups of every kind, not only those made by hand. An empty list has to
  // return early, because `pick` throws on one.
  restore: async (seed: number) => {
    const backups = await listBackups()
    if (backups.length === 0) return
    await restoreBackup(seededRandom(seed).pick(backups).id, '1', recordRestoreForSync)
  },
  // The offset counts from the real clock, so calls do not add up: 5000 and then 2000 leaves the
  // clock 2000 ms ahead.
  setClock: (offsetMs: number) => {
    Date.now = () => realNow() + offsetMs
  },
  inspect,
}

export type ComputerCommands = typeof commands

const realNow = Date.now
const currentProject = () => query<number>('SELECT id FROM projects')[0] ?? 0
const liveChapters = () => query<number>('SELECT id FROM segments WHERE deleted_at IS NULL')

/**
 * The mark is both the id and the words of a new paragraph, `m7: m7`. A replaced paragraph keeps
 * its id, so `a` becomes `a: m7`, and `readMarks` finds the mark after the colon.
 */
async function write(mark: string, seed: number, mayAddChapter: boolean): Promise<void> {
  const random = seededRandom(seed)
  const chapters = liveChapters()
  const addsChapter = mayAddChapter && random.next() < 0.02
  if (chapters.length < 2 || addsChapter) return addChapter(mark, `${mark}: ${mark}`)
  const id = random.pick(chapters)
  const [name = ''] = query<string>('SELECT name FROM segments WHERE id = ?', id)
  const [text = ''] = query<string>('SELECT description FROM segments WHERE id = ?', id)
  const blocks = (JSON.parse(text) as RichContentNode).content?.slice(1) ?? []
  // `at` may equal the number of blocks. Nothing stands there, so the paragraph is appended even
  // when the next draw asks for a replacement.
  const at = random.integer(blocks.length + 1)
  const replaced = random.next() < 0.5 ? blocks[at] : undefined
  const added = [
    toBlock(`${replaced?.attrs?.blockId ?? mark}: ${mark}`),
    ...maybePicture(mark, random),
  ]
  await saveBlocks(id, name, blocks.toSpliced(at, replaced ? 1 : 0, ...added))
}

/**
 * Gives a list, empty about 19 times in 20, so that the caller can spread it. The file is named
 * after the mark, and its path goes into the image row.
 */
function maybePicture(mark: string, random: Random): RichContentNode[] {
  if (random.next() > 0.05) return []
  const projectId = currentProject()
  const path = `${projectId}/images/${mark}.png`
  writeMedia(path, mark)
  const { id: imageId, url: src } = insertImage(projectId, { url: `uploaded-image://${path}` })
  return [withAttrs({ imageId, src, blockId: `${mark}-picture` }, node('image'))]
}

/** Changes that write no paragraph. */
async function arrange(seed: number): Promise<void> {
  const random = seededRandom(seed)
  const chapters = liveChapters()
  const roll = random.next()
  // Deleting needs at least three live chapters, so two remain and `write` still has chapters to
  // choose from.
  if (roll < 0.4 || chapters.length < 3) writeMedia(`music/${random.integer(3)}.mp3`, `${seed}`)
  else if (roll < 0.8) await renameSegment(random.pick(chapters), `Chapter ${seed}`)
  else deleteSegment(random.pick(chapters))
}

/** Adds a chapter that holds the mark, and something that is no text. */
async function furnish(mark: string, seed: number): Promise<void> {
  const random = seededRandom(seed)
  const projectId = currentProject()
  // Picked before the new chapter is added, so a label or a new name falls on an older chapter.
  // There must be a live one, or `pick` throws.
  const entityId = random.pick(liveChapters())
  await addChapter(mark, `${mark}: ${mark}`)
  const roll = random.next()
  if (roll < 0.3) createNote(projectId, doc(paragraph(mark)))
  else if (roll < 0.6) {
    const { id: labelId } = createLabel({ projectId, name: mark })
    addEntityLabel({ entityType: 'segment', entityId, labelId })
  } else if (roll < 0.8) await renameSegment(entityId, `Chapter ${seed}`)
  else writeMedia(`music/${random.integer(3)}.mp3`, `${seed}`)
}

/** Without a choice, a divergence is left waiting. */
async function pullAndAnswer(choice: SyncVersionChoice | null) {
  const outcome = await pull()
  if (outcome.status !== 'diverged') return { status: outcome.status }
  const { summary } = outcome
  const status = choice ? `chose: ${await chooseSyncVersion(choice, outcome)}` : outcome.status
  return { status, reason: summary.reason }
}

/**
 * Kept for as long as the process lives: each copy is opened once, and its marks still count if
 * the backup later leaves the list.
 */
const marksByBackup = new Map<string, string[]>()

/** Checks the database, and tells what the computer holds. */
async function inspect(names: readonly string[]) {
  const connection = getSqliteConnection()
  assertDatabaseIntegrity(getDatabasePath(), 'source')
  if (query('PRAGMA foreign_key_check').length > 0) throw new Error('Broken references')
  for (const { id, kind, path } of await listBackups()) {
    // Only copies of these two kinds count as places where text is still held. A mark that is left
    // only in a manual backup is not reported.
    if (marksByBackup.has(id) || (kind !== 'set_aside' && kind !== 'pre_restore')) continue
    marksByBackup.set(id, withSqliteDatabase(join(path, WORKSPACE_DB_FILE), READ_ONLY, readMarks))
  }
  const tables = query<string>(`SELECT name FROM sqlite_master WHERE type = 'table' ORDER BY name`)
  // Rows are read as plain arrays, table by table in name order, so that one hash stands for the
  // whole content.
  const rows = tables.map(table => connection.prepare(`SELECT * FROM "${table}"`).raw().all())
  return {
    device: getOwnDevice(),
    rows: hashString(JSON.stringify(rows)),
    media: JSON.stringify(await listWorkspaceMedia(readWorkspaceUuid(connection))),
    settings: names.map(readSettings),
    marks: [...new Set([...readMarks(connection), ...[...marksByBackup.values()].flat()])],
  }
}

/** Every text and branch is some revision; reading one verifies its hash. */
function readMarks(connection: SqliteConnection): string[] {
  const revisions = createRemoteRevisionReader(connection)
  const ids = connection
    .prepare<[], number>('SELECT id FROM document_revisions ORDER BY id')
    .pluck()
  // A line `a: m7` gives `m7`. Older revisions are read too, so a mark counts as held after its
  // paragraph was rewritten.
  const lines = ids.all().flatMap(id => linesOf(revisions.readText(revisions.find(id)!)))
  return [...new Set(lines.map(line => line.split(': ')[1] ?? ''))]
}

switchTo(process.argv[2] ?? '')
// When the parent ends or closes the channel, this process goes too instead of waiting for
// messages forever.
process.on('disconnect', () => process.exit())
process.on('message', async ([name, ...args]: [keyof ComputerCommands, ...never[]]) => {
  const command: (...args: never[]) => unknown = commands[name]
  try {
    process.send?.({ result: await command(...args) })
  } catch (error) {
    process.send?.({ failure: error instanceof Error ? error.stack : String(error) })
  }
})
