/*
 * Remembers on disk which tracks still await a decision about their files, so that a clean-up can
 * be resumed after a restart. Reading tolerates a missing file and drops unusable entries; writing
 * replaces the whole list.
 */
import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import { writeFileAtomic } from '@main/storage/atomic-write'
import { readOptionalFile } from '@main/storage/folder-access'
import { debugLogger } from '@main/utils/logger'
import { parseJson } from '@shared/utils/parse-json'
import { musicFolder } from '../music-folder'
import { trackFileSchema } from './pack-manifest'

/** A track whose files may have to go. */
export type JournalEntry = { readonly id: number; readonly file: string }

const journalPath = () => join(musicFolder('collections'), 'cleanup.json')

export async function readJournal(): Promise<JournalEntry[]> {
  const entries = parseJson((await readOptionalFile(journalPath())) ?? '[]')
  // A failed `safeParse` has no data and becomes an empty array, so one bad entry does not cost
  // the others.
  if (Array.isArray(entries))
    return entries.flatMap(entry => trackFileSchema.safeParse(entry).data ?? [])
  debugLogger.system('warn', 'Invalid music cleanup journal')
  return []
}

export async function writeJournal(entries: readonly JournalEntry[]): Promise<void> {
  // An empty journal is no file at all; `force` accepts that there may be none to delete.
  if (entries.length === 0) return rm(journalPath(), { force: true })
  // The key joins id and file, so a track that moved from one file to another keeps an entry for
  // each. Only these two fields are stored, even if a caller passes whole tracks.
  const unique = new Map(entries.map(({ id, file }) => [`${id} ${file}`, { id, file }]))
  await writeFileAtomic(journalPath(), JSON.stringify([...unique.values()]))
}
