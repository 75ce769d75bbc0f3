/*
 * Moves the titles of notes into their content once, then removes the column that held them. Two
 * marks steer this: the column shows that work is left, and the recorded hash shows that the
 * titles have already been moved. Notes whose title cannot be merged are listed in a manifest for
 * the project folder.
 */
import { isDefaultNoteTitle, mergeNoteTitleIntoContent } from '@shared/content/note-title'
import { plainTextToDocument } from '@shared/content/plain-text-document'
import { isRecord } from '@shared/utils/is-record'
import { parseJson } from '@shared/utils/parse-json'
import { hasRecordedMigration, recordMigration } from '../migration-history'
import { writeMigrationManifest } from '../migration-manifest'
import type { SqliteConnection } from '../open-database'
import { tableHasColumn } from '../schema-queries'

const NOTE_TITLES_TO_CONTENT_V1_HASH = 'note_titles_to_content_v1'

type TitledNote = {
  readonly id: number
  readonly title: string | null
  readonly content: string | null
}

/** Notes once had a title apart from their text. It becomes their first line, and the column goes. */
export function runPreMigrationNoteTitlesToContentMigration(
  connection: SqliteConnection,
  projectDir: string,
): void {
  if (!tableHasColumn(connection, 'notes', 'title')) return
  // A run that stopped between the record and the drop left both the hash and the column. The next
  // one then only drops it, so that no title is merged twice.
  if (!hasRecordedMigration(connection, [NOTE_TITLES_TO_CONTENT_V1_HASH])) {
    moveTitles(connection, projectDir)
    recordMigration(connection, NOTE_TITLES_TO_CONTENT_V1_HASH)
  }
  connection.exec('ALTER TABLE notes DROP COLUMN title')
}

function moveTitles(connection: SqliteConnection, projectDir: string): void {
  const notes = connection.prepare<[], TitledNote>('SELECT id, title, content FROM notes').all()
  const write = connection.prepare('UPDATE notes SET content = ? WHERE id = ?')
  const unreadable: TitledNote[] = []
  for (const note of notes.filter(({ title }) => !isDefaultNoteTitle(title))) {
    // plain text may be valid JSON too: "1984"
    const isPlainText = note.content && !isRecord(parseJson(note.content))
    const merged = mergeNoteTitleIntoContent(
      isPlainText ? plainTextToDocument(note.content) : note.content,
      note.title,
    )
    // Without a merged document the stored content stays as it is; the manifest keeps the title,
    // which would be lost with the column.
    if (merged) write.run(JSON.stringify(merged), note.id)
    else unreadable.push(note)
  }
  if (unreadable.length > 0)
    writeMigrationManifest(projectDir, NOTE_TITLES_TO_CONTENT_V1_HASH, { unreadable })
}
