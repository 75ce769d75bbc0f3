/*
 * Installs a collection by downloading what is missing, refreshing song copies in playlist
 * folders, saving the new state and then deleting files that nothing needs. This order matters:
 * the saved list must not promise files that have yet to arrive, and old files must not go while
 * the stored list may still name them. The whole run is one turn of the music queue.
 */
import { mkdtemp, rename, rm } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { hashFile } from '@main/storage/media-files'
import { removePath } from '@main/storage/paths'
import type { PackTrack } from '@shared/music/music-records'
import { createMusicFolder, isFile, musicFolder, warnAs, withMusicMutation } from '../music-folder'
import { addTrackToPlaylistFolders, removeTrackFromPlaylistFolders } from '../playlist-folders'
import { downloadTrack, fetchManifest, findPackCover } from './pack-downloads'
import {
  nextInstalledState,
  type PackState,
  packPath,
  readInstalledForInstall,
  requiredTracks,
  saveInstalled,
} from './pack-state'

/** Installs or updates one collection and verifies all others. The state is written after the files. */
export const installMusicPack = (id: string) =>
  withMusicMutation(async () => {
    // Comes before any change on disk, so a failed fetch or an unknown id leaves everything as it
    // was.
    const catalog = await fetchManifest()
    const collection = catalog.collections.find(offered => offered.id === id)
    if (!collection) throw new Error('Collection unavailable.')
    // The result is ignored: a cover that cannot be fetched does not stop the installation.
    if (collection.image) await findPackCover(collection.image, { mayDownload: true })
    await createMusicFolder(musicFolder('collections'))
    const previous = await readInstalledForInstall()
    const next = nextInstalledState(catalog, previous, id)
    const tracks = requiredTracks(next)
    // Tracks of the old manifest that are still needed but now have another file or other content.
    // A track that merely stays the same is not among them.
    const replaced = (previous?.manifest.tracks ?? []).filter(old =>
      tracks.some(
        track => track.id === old.id && (track.file !== old.file || track.sha256 !== old.sha256),
      ),
    )
    await downloadMissing(tracks)
    await updateSongCopies(tracks, replaced)
    await saveInstalled(next)
    await removeUnusedFiles(replaced, next)
  })

/** Nothing is moved into place until every download has been verified. */
async function downloadMissing(tracks: readonly PackTrack[]): Promise<void> {
  // Staging lies below the collections folder, so that files can be renamed into place.
  // `reconcileFolder` clears `.download-` folders that a crash left behind.
  const staging = await mkdtemp(packPath('.download-'))
  const stagedPath = (track: PackTrack) => join(staging, String(track.id))
  try {
    const downloaded: PackTrack[] = []
    for (const track of tracks) {
      // Files that already have the right hash are not fetched again, so an interrupted
      // installation can be repeated cheaply.
      if (await isIntact(track)) continue
      await downloadTrack(track, stagedPath(track))
      downloaded.push(track)
    }
    for (const track of downloaded) {
      await createMusicFolder(dirname(packPath(track.file)))
      await rename(stagedPath(track), packPath(track.file))
    }
  } finally {
    await removePath(staging)
  }
}

/**
 * The hash comes from the new state. A track republished under the same path therefore counts as
 * not intact, and its download replaces the old file.
 */
const isIntact = async ({ file, sha256 }: PackTrack) =>
  (await isFile(packPath(file))) && (await hashFile(packPath(file))) === sha256

async function updateSongCopies(tracks: readonly PackTrack[], replaced: readonly PackTrack[]) {
  // Old copies go by their old name. If a track moved from `a.mp3` to `b.mp3`, adding the new copy
  // alone would not account for the first.
  for (const { id, file } of replaced)
    await removeTrackFromPlaylistFolders({ id, filename: basename(file) })
  for (const { id, file } of tracks)
    await addTrackToPlaylistFolders({ id, filename: basename(file), path: packPath(file) })
}

async function removeUnusedFiles(replaced: readonly PackTrack[], { manifest }: PackState) {
  for (const { file } of replaced) {
    // If only the content changed, the path is still in use and now holds the new file.
    if (manifest.tracks.some(track => track.file === file)) continue
    // The new state is already saved, so a file that cannot be deleted is only worth a warning.
    await rm(packPath(file), { force: true }).catch(warnAs('Could not remove old music file'))
  }
}
