/*
 * Finds one picture for the current song by trying the sources in order of preference. The
 * playlists and the project's images come in only as later choices, so their queries get the
 * project id only when an earlier answer calls for them.
 */
import { useProjectImages } from '@pages/foundation/data/images/project-images'
import { useMusicLibrary, useSongArtwork } from '@pages/foundation/data/music/music-library'
import { useMusicPlaylists } from '@pages/foundation/data/music/music-playlists'
import { AUDIO_SCHEME } from '@shared/music/music-records'
import { buildLists } from '../library/music-lists'
import { useMusicPlayer } from './use-music-player'

/** The song's embedded picture, else the cover chosen for its list, else its collection's own. */
export function useNowPlayingArtwork(projectId: number): string | null {
  const { current, queue } = useMusicPlayer()
  const { collections } = useMusicLibrary()
  const embedded = useSongArtwork(current?.id ?? null).data
  const playlistData = useMusicPlaylists(current && !embedded ? projectId : null).data
  const list = buildLists(collections, playlistData).find(({ id }) => id === queue.source)
  const images = useProjectImages(list?.imageId ? projectId : null).data
  if (!current) return null
  const chosen = images?.find(image => image.id === list?.imageId)
  // The collection that the song was started from is tried first, so a song found in several shows
  // that one's cover. A collection that is not installed, has no image or lacks the song is passed
  // over.
  const holder = [list?.collection, ...collections].find(
    collection =>
      collection?.installed && collection.image && collection.tracks.includes(current.id),
  )
  const cover = holder && `${AUDIO_SCHEME}://cached-cover/${holder.image}`
  return embedded ?? chosen?.thumbnail_url ?? chosen?.url ?? cover ?? null
}
