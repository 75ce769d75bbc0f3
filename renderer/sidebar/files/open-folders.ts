import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { atom } from 'jotai'

export type OpenFolders = Readonly<Record<number, boolean>>

/** Of all projects: a folder's id is the same wherever it is asked for. */
export const openFoldersAtom = storedAtom<OpenFolders>('openFolders', {})

export const openFilesSectionAtom = storedAtom('openFilesSection', true)

export const setFolderOpenAtom = atom(null, (get, set, id: number, isOpen: boolean) => {
  const openFolders = get(openFoldersAtom)
  if (Boolean(openFolders[id]) !== isOpen) set(openFoldersAtom, { ...openFolders, [id]: isOpen })
})
