import { rename } from 'node:fs/promises'
import { getDb, inTransaction } from '@main/db/database'
import { removePath } from '@main/storage/paths'
import { chunksOf } from '@main/utils/chunks'
import { debugLogger } from '@main/utils/logger'
import { musicPlaylistTracksTable, musicTracksTable } from '@shared/db/schemas/music'
import { and, eq, sql } from 'drizzle-orm'
import {
  isFile,
  musicFolder,
  reconcileFolder,
  resolveMusicPath,
  stageForRemoval,
  warnAs,
  withMusicMutation,
} from './music-folder'
import { removeTrackFromPlaylistFolders } from './playlist-folders'
import { readTrackRow } from './song-files'

const CONCURRENT_FILE_CHECKS = 32

export const listMusicTracks = () =>
  withMusicMutation(async () => {
    const rows = getDb().select().from(musicTracksTable).orderBy(musicTracksTable.id).all()
    const files = new Set(rows.map(row => resolveMusicPath(row.path)))
    await reconcileFolder(musicFolder('local'), files)
    const tracks = []
    for (const chunk of chunksOf(rows, CONCURRENT_FILE_CHECKS))
      tracks.push(...(await Promise.all(chunk.map(toTrackRecord))))
    return tracks
  })

async function toTrackRecord({ path, ...track }: typeof musicTracksTable.$inferSelect) {
  const file = resolveMusicPath(path)
  return { ...track, file: path, available: file !== null && (await isFile(file)) }
}

export const removeMusicTrack = (id: number) =>
  withMusicMutation(async () => {
    const row = readTrackRow(id)
    if (!row) return
    const file = resolveMusicPath(row.path)
    const staged = file && (await stageForRemoval(file))
    try {
      deleteTrackRows(id)
    } catch (error) {
      if (file && staged) await restoreFile(staged, file, error)
      throw error
    }
    await removeTrackFromPlaylistFolders(row).catch(
      warnAs('Could not clean up playlist song copies'),
    )
    if (staged) await removePath(staged).catch(warnAs('Could not clean up removed music file'))
  })

function deleteTrackRows(id: number): void {
  inTransaction(transaction => {
    const members = musicPlaylistTracksTable
    transaction.delete(members).where(eq(members.track_id, id)).run()
    transaction.delete(musicTracksTable).where(eq(musicTracksTable.id, id)).run()
  })
}

async function restoreFile(staged: string, file: string, cause: unknown): Promise<void> {
  try {
    await rename(staged, file)
  } catch (error) {
    debugLogger.system('error', 'Music file rollback needs reconciliation', { staged })
    throw new AggregateError(
      [cause, error],
      'Could not restore the music file. Reopen the library to retry.',
    )
  }
}

export function updateMusicDuration(id: number, seconds: number): void {
  if (seconds < 0) return
  const duration = Math.round(seconds)
  // An unchanged row is not written: sync would count that as a change.
  const isOther = sql`${musicTracksTable.duration} IS NOT ${duration}`
  inTransaction(transaction => {
    transaction
      .update(musicTracksTable)
      .set({ duration })
      .where(and(eq(musicTracksTable.id, id), isOther))
      .run()
  })
}
