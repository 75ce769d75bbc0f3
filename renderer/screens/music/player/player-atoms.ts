import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { atom } from 'jotai'
import { EMPTY_QUEUE, type RepeatMode } from './play-queue'

export const queueAtom = atom(EMPTY_QUEUE)
export const playingAtom = atom(false)
/** The element that `MusicPlayback` renders. */
export const audioAtom = atom<HTMLAudioElement | null>(null)

export const repeatAtom = storedAtom<RepeatMode>('musicRepeat', 'off')
export const shuffleAtom = storedAtom('musicShuffle', false)
export const volumeAtom = storedAtom('musicVolume', 0.8)
export const mutedAtom = storedAtom('musicMuted', false)
export const favouritesAtom = storedAtom<readonly number[]>('musicFavourites', [])
