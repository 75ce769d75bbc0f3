import { rm } from 'node:fs/promises'
import { basename } from 'node:path'
import { writeFileAtomic } from '@main/storage/atomic-write'
import { readOptionalFile } from '@main/storage/folder-access'
import { debugLogger } from '@main/utils/logger'
import { parseJson } from '@shared/utils/parse-json'
import { withMusicMutation } from '../music-folder'
import { removeTrackFromPlaylistFolders } from '../playlist-folders'
import { trackFileSchema } from './pack-manifest'
import {
  DAMAGED_STATE_MESSAGE,
  type PackState,
  packPath,
  readInstalled,
  requiredTracks,
  saveInstalled,
} from './pack-state'

/** A track whose files may have to go. */
type JournalEntry = { readonly id: number; readonly file: string }

const journalPath = () => packPath('cleanup.json')

/** The journal is written before the state, so the next listing finishes a removal that was cut short. */
export const removeMusicPack = (id: string) =>
  withMusicMutation(async () => {
    const state = await readInstalled()
    if (state === 'damaged') throw new Error(DAMAGED_STATE_MESSAGE)
    if (!state?.installedIds.includes(id)) return
    await writeJournal([...(await readJournal()), ...requiredTracks(state)])
    const next = { ...state, installedIds: state.installedIds.filter(other => other !== id) }
    await saveInstalled(next)
    await reconcilePackCleanup(next)
  })

/** Deletes the journal's files that no installed collection needs. What resists stays in the journal. */
export async function reconcilePackCleanup(state: PackState): Promise<void> {
  const entries = await readJournal()
  if (entries.length === 0) return
  const needed = requiredTracks(state)
  const deferred: JournalEntry[] = []
  for (const { id, file } of entries) {
    if (needed.some(track => track.file === file)) continue
    try {
      await rm(packPath(file), { force: true })
      if (!needed.some(track => track.id === id))
        await removeTrackFromPlaylistFolders({ id, filename: basename(file) })
    } catch (error) {
      deferred.push({ id, file })
      debugLogger.system('warn', 'Music pack cleanup deferred', error)
    }
  }
  await writeJournal(deferred)
}

async function readJournal(): Promise<JournalEntry[]> {
  const entries = parseJson((await readOptionalFile(journalPath())) ?? '[]')
  if (Array.isArray(entries))
    return entries.flatMap(entry => trackFileSchema.safeParse(entry).data ?? [])
  debugLogger.system('warn', 'Invalid music cleanup journal')
  return []
}

async function writeJournal(entries: readonly JournalEntry[]): Promise<void> {
  if (entries.length === 0) return rm(journalPath(), { force: true })
  const unique = new Map(entries.map(({ id, file }) => [`${id} ${file}`, { id, file }]))
  await writeFileAtomic(journalPath(), JSON.stringify([...unique.values()]))
}
