/*
 * Lets tests write and read chapters of the open database as plain lines of text. Lines become
 * paragraph blocks under a title and go through the program's own save; reading parses the stored
 * JSON back into the same lines. Everything works on the database that is open at the time of the
 * call, so a test has to switch computers first.
 */
import { createSegment } from '@main/api/segment/create-segment'
import { updateSegmentContent } from '@main/api/segment/save-segment-content'
import { getSqliteConnection } from '@main/db/database'
import type { SqliteConnection } from '@main/db/open-database'
import { insertProject } from '@main/db/testing/rows'
import { countWordsInContent } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'
import { doc, paragraph, title, withAttrs } from '@shared/content/testing/documents'

/** Chapters by name, since ids differ between computers. A paragraph is `<block id>: <words>`. */

export const query = <Value>(sql: string, ...values: unknown[]) =>
  getSqliteConnection()
    .prepare<unknown[], Value>(sql)
    .pluck()
    .all(...values)

/**
 * Gives 0 when no chapter has the name.
 */
export const chapterId = (name: string) =>
  query<number>('SELECT id FROM segments WHERE name = ?', name)[0] ?? 0

export const listChapters = () =>
  query<string>('SELECT name FROM segments WHERE deleted_at IS NULL ORDER BY name')

export async function addChapter(name: string, ...lines: string[]): Promise<void> {
  // Reuses a project that exists, and inserts one only in an empty workspace.
  const projectId = query<number>('SELECT id FROM projects')[0] ?? insertProject().id
  await saveBlocks(createSegment(projectId).id, name, lines.map(toBlock))
}

export const writeChapter = (name: string, ...lines: string[]) =>
  saveBlocks(chapterId(name), name, lines.map(toBlock))

/**
 * For "b: Gulls rose." the block id is "b", and the paragraph keeps the whole line, prefix
 * included, so linesOf returns it unchanged.
 */
export const toBlock = (line: string) => withAttrs({ blockId: line.split(':')[0] }, paragraph(line))

export function saveBlocks(id: number, name: string, blocks: readonly RichContentNode[]) {
  const document = doc(title(name), ...blocks)
  return updateSegmentContent(id, { document, wordCount: countWordsInContent(document) })
}

export function linesOf(text: string | null | undefined): string[] {
  // The first node is the title and is dropped. Null or undefined text gives an empty list, as for
  // an unknown chapter.
  const [, ...blocks] = (JSON.parse(text ?? 'null') as RichContentNode | null)?.content ?? []
  return blocks.flatMap(block => block.content?.[0]?.text ?? [])
}

/**
 * Finds deleted chapters as well, unlike listChapters. Another connection can be passed to read a
 * database that is not the open one.
 */
export function readChapter(name: string, connection: SqliteConnection = getSqliteConnection()) {
  const select = connection.prepare<[string], string>(
    'SELECT description FROM segments WHERE name = ?',
  )
  return linesOf(select.pluck().get(name))
}
