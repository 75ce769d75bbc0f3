import { rm } from 'node:fs/promises'
import { basename } from 'node:path'
import { debugLogger } from '@main/utils/logger'
import { withMusicMutation } from '../music-folder'
import { removeTrackFromPlaylistFolders } from '../playlist-folders'
import { type JournalEntry, readJournal, writeJournal } from './cleanup-journal'
import {
  DAMAGED_STATE_MESSAGE,
  type PackState,
  packPath,
  readInstalled,
  requiredTracks,
  saveInstalled,
} from './pack-state'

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
