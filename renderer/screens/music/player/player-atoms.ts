/*
 * Holds the state that the player's components share. The queue, the playing flag and the audio
 * element are plain atoms; the modes, the volume and the favourites are stored under a key with a
 * default.
 */
import type { Song } from '@pages/foundation/data/music/music-library'
import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { atom, useAtom } from 'jotai'
import { EMPTY_QUEUE, type RepeatMode } from './play-queue'

export const queueAtom = atom(EMPTY_QUEUE)
/**
 * Whether music is meant to play. `MusicPlayback` starts or pauses the element to match, and
 * clears the flag when there is no source.
 */
export const playingAtom = atom(false)
/** The element that `MusicPlayback` renders. */
export const audioAtom = atom<HTMLAudioElement | null>(null)

export const repeatAtom = storedAtom<RepeatMode>('musicRepeat', 'off')
export const shuffleAtom = storedAtom('musicShuffle', false)
export const volumeAtom = storedAtom('musicVolume', 0.8)
export const mutedAtom = storedAtom('musicMuted', false)

/** The files of songs. Earlier releases kept their row ids, which name other songs in another workspace. */
const favouritesAtom = storedAtom<readonly (string | number)[]>('musicFavourites', [])

export function useFavourites() {
  const [favourites, setFavourites] = useAtom(favouritesAtom)
  const isFavourite = ({ id, file }: Song) => favourites.includes(file) || favourites.includes(id)
  const toggle = (song: Song) => {
    // Drops both forms of the entry, so that an old row id does not keep a song a favourite.
    const others = favourites.filter(each => each !== song.file && each !== song.id)
    setFavourites(isFavourite(song) ? others : [...others, song.file])
  }
  return { isFavourite, toggle }
}
