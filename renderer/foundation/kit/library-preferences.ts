/*
 * Keeps the library's layout choices in local storage, as atoms that components share. The older
 * keys are read once, directly, when the module loads.
 */
import { atomWithStorage } from 'jotai/utils'

export type LibraryView = 'bookshelf' | 'classic'

/**
 * Reading storage can throw where the browser denies it; null then counts as nothing stored.
 */
function readStored(key: string) {
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}

/**
 * With `getOnInit` the first render already has the stored value, instead of showing the initial
 * one and then jumping.
 */
const stored = <Value>(key: string, initial: Value) =>
  atomWithStorage(key, initial, undefined, { getOnInit: true })

export const archiveShelfWidthAtom = stored('archiveShelfWidth', 288)
export const archiveShelfOpenAtom = stored('archiveShelfOpen', true)
export const bookDimensionsOpenAtom = stored('bookDimensionsOpen', false)
/** Until a view is chosen, an older key says whether the writer preferred cards. */
export const libraryViewAtom = stored<LibraryView>(
  'projectLibraryView',
  readStored('classicProjectLibrary') === 'true' ? 'classic' : 'bookshelf',
)

/**
 * Shown unless the stored text is exactly `false`: a missing key gives null, which counts as
 * shown.
 */
export const isLibraryBackgroundShown = readStored('overviewBackground') !== 'false'
