import { storedAtom } from './stored-atom'

export type LibraryView = 'bookshelf' | 'classic'

function readStored(key: string) {
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}

export const archiveShelfWidthAtom = storedAtom('archiveShelfWidth', 288)
export const archiveShelfOpenAtom = storedAtom('archiveShelfOpen', true)
export const bookDimensionsOpenAtom = storedAtom('bookDimensionsOpen', false)
/** Until a view is chosen, an older key says whether the writer preferred cards. */
export const libraryViewAtom = storedAtom<LibraryView>(
  'projectLibraryView',
  readStored('classicProjectLibrary') === 'true' ? 'classic' : 'bookshelf',
)

export const isLibraryBackgroundShown = readStored('overviewBackground') !== 'false'
