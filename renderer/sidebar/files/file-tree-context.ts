import { createContext, type Dispatch, type SetStateAction, useContext } from 'react'
import type { ListStyle } from '../sections/sidebar-section'
import type { FolderColors } from '../tree/folder-colors'
import type { FolderItem } from './file-tree-items'

/** The context of all rows in the file tree. It changes rarely, so rows rerender rarely. */
export type FileTreeContextValue = {
  readonly projectId: number
  readonly colors: FolderColors
  readonly listStyle: ListStyle
  readonly isPreviewed: boolean
  /** The names of the manuscripts, by the segments that are their contents pages. */
  readonly contentsOf: ReadonlyMap<number | null, string>
  readonly previewColor: (folder: FolderItem, color: string | null) => void
  readonly setFolderOpen: (id: number, isOpen: boolean) => void
  /** Edits the name of a row in its place; null ends that. */
  readonly rename: Dispatch<SetStateAction<string | null>>
}

export const FileTreeContext = createContext<FileTreeContextValue | null>(null)

export function useFileTree(): FileTreeContextValue {
  const tree = useContext(FileTreeContext)
  if (!tree) throw new Error('A row of the file tree stands outside of it')
  return tree
}
