/*
 * Gives the rich texts of five tables one shape, so that callers need not know where a text is
 * kept. A type leads through `storedTexts` to its table and column, and `columnsOf` selects the
 * text as `content`. One function reads a single text by type and id, the other searches a
 * project. Both return the content unparsed.
 */
import { projectBlocksTable } from '@shared/db/schemas/block'
import { conceptsTable } from '@shared/db/schemas/concept'
import { notesTable } from '@shared/db/schemas/note'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { and, eq, isNull, sql } from 'drizzle-orm'
import type { DatabaseReader } from './database'

/**
 * Every column with rich text, which may show pictures, link to pages and mention names. What has to reach
 * all texts takes them from here.
 */
export const storedTexts = {
  segment: { table: segmentsTable, column: segmentsTable.description },
  concept: { table: conceptsTable, column: conceptsTable.description },
  note: { table: notesTable, column: notesTable.content },
  folder: { table: foldersTable, column: foldersTable.description },
  block: { table: projectBlocksTable, column: projectBlocksTable.content_json },
} as const

export type TextType = keyof typeof storedTexts
export const TEXT_TYPES = Object.keys(storedTexts) as TextType[]

export type TextSource = { readonly type: TextType; readonly id: number }

/**
 * Reads a text in the trash too, and returns undefined when no row has the id.
 */
export function readStoredText(database: DatabaseReader, { type, id }: TextSource) {
  const { table } = storedTexts[type]
  return database.select(columnsOf(type)).from(table).where(eq(table.id, id)).get()
}

type Search<Type> = { readonly types?: readonly Type[]; readonly inTrashToo?: boolean }

/** The texts of a project whose JSON contains `words`: the others need not be parsed. */
export function findStoredTexts<Type extends TextType = TextType>(
  database: DatabaseReader,
  projectId: number,
  words: string,
  { types = TEXT_TYPES as Type[], inTrashToo = false }: Search<Type> = {},
) {
  // Runs one query per type, so texts come grouped in the order of `types`. `instr` compares
  // literally and by case with the stored JSON, where a quotation mark is escaped; rows whose text
  // is NULL never match.
  return types.flatMap(type => {
    const { table, column } = storedTexts[type]
    // `and` skips undefined, so a table without `deleted_at` is searched whole.
    const isLive = !inTrashToo && 'deleted_at' in table ? isNull(table.deleted_at) : undefined
    return database
      .select(columnsOf(type))
      .from(table)
      .where(and(eq(table.project_id, projectId), isLive, sql`instr(${column}, ${words}) > 0`))
      .all()
      .map(row => ({ type, ...row }))
  })
}

function columnsOf(type: TextType) {
  const { table, column } = storedTexts[type]
  // Through `sql` the value arrives as stored, without any decoding that the column defines.
  return { id: table.id, project_id: table.project_id, content: sql<string | null>`${column}` }
}
