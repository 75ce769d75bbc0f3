import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { atom } from 'jotai'

const MAX_RECENT_SPRITES = 24

const stored = storedAtom<unknown>('recentMapIcons', [])

const idsIn = (value: unknown): readonly string[] => (Array.isArray(value) ? value : [])

/** Sprite ids, latest first. Writing an id moves it to the front. */
export const recentMapIconsAtom = atom(
  get => idsIn(get(stored)),
  (get, set, id: string) => {
    const ids = idsIn(get(stored))
    if (ids[0] !== id) set(stored, [...new Set([id, ...ids])].slice(0, MAX_RECENT_SPRITES))
  },
)
