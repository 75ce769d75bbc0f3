/*
 * Combines the online catalog with the installed state and checks which track files are really
 * there. The catalog is fetched first; then the stored state is settled and read on the music
 * queue, and the file checks follow. An installed collection is described by the stored state, not
 * by the catalog.
 */
import type { MusicCollection, PackTrack } from '@shared/music/music-records'
import { messageOf } from '@shared/utils/message-of'
import { isFile, musicFolder, reconcileFolder, withMusicMutation } from '../music-folder'
import { fetchManifest } from './pack-downloads'
import {
  DAMAGED_STATE_MESSAGE,
  installedCollections,
  type PackState,
  packPath,
  readInstalled,
  requiredTracks,
} from './pack-state'
import { reconcilePackCleanup } from './remove-pack'

/**
 * Used both when there is no list and when it is damaged, so the rest needs no special case.
 */
const NOTHING_INSTALLED: PackState = { manifest: { collections: [], tracks: [] }, installedIds: [] }

/** A catalog that cannot be fetched is reported in `error`; what is installed is listed all the same. */
export async function listMusicPacks(localOnly: boolean) {
  // Fetched outside the music queue, so a slow connection does not hold up imports or removals.
  const { catalog, error } = localOnly ? { catalog: null, error: null } : await loadCatalog()
  const stored = await withMusicMutation(readSettledState)
  const state = stored && stored !== 'damaged' ? stored : NOTHING_INSTALLED
  const tracks = await presentTracks(state)
  const present = new Set(tracks.map(track => track.id))
  // Without a catalog, the stored manifest supplies the collections on offer.
  const offered = (catalog ?? state.manifest).collections.filter(
    ({ id }) => !state.installedIds.includes(id),
  )
  // An installed collection with a missing file is still listed, but with `installed: false`. With
  // tracks 1 and 2 and only the file of 1 present, `every` fails.
  const collections: MusicCollection[] = [
    ...offered.map(collection => ({ ...collection, installed: false })),
    ...installedCollections(state).map(collection => ({
      ...collection,
      installed: collection.tracks.every(id => present.has(id)),
    })),
  ]
  // Only one error can be returned, and that of the catalog comes first.
  const stateError = stored === 'damaged' ? DAMAGED_STATE_MESSAGE : null
  return { collections, tracks, installedIds: state.installedIds, error: error ?? stateError }
}

const loadCatalog = () =>
  fetchManifest().then(
    catalog => ({ catalog, error: null }),
    error => ({ catalog: null, error: messageOf(error) || 'Music catalog unavailable.' }),
  )

async function readSettledState() {
  // Nothing is wanted back here, so every temporary or staged entry is deleted. On the queue no
  // installation can be running whose staging folder this would take away.
  await reconcileFolder(musicFolder('collections'), new Set())
  const state = await readInstalled()
  if (state && state !== 'damaged') await reconcilePackCleanup(state)
  return state
}

async function presentTracks(state: PackState): Promise<PackTrack[]> {
  const tracks = requiredTracks(state)
  // Results keep the order of `tracks`, which lets the filter match them by index.
  const found = await Promise.all(tracks.map(track => isFile(packPath(track.file))))
  return tracks.filter((_, index) => found[index])
}
