import type { TypeDialogTarget } from '@pages/features/concepts/types/concept-type-dialog'
import { createContext, type Dispatch, type SetStateAction, useContext } from 'react'
import type { ListStyle } from '../sections/sidebar-section'
import type { FolderColors } from '../tree/folder-colors'

/** The context of all rows in the concept tree. It changes rarely, so rows rerender rarely. */
export type ConceptTreeContextValue = {
  readonly projectId: number
  readonly surface: string
  readonly colors: FolderColors
  readonly listStyle: ListStyle
  readonly isPreviewed: boolean
  readonly areAllExcluded: boolean
  readonly setTypeOpen: (id: number, isOpen: boolean) => void
  /** Edits the name of a row in its place; null ends that. */
  readonly rename: Dispatch<SetStateAction<string | null>>
  /** The section owns the dialog: a row's menus are unmounted when the pointer leaves it. */
  readonly openTypeDialog: (target: TypeDialogTarget) => void
}

export const ConceptTreeContext = createContext<ConceptTreeContextValue | null>(null)

export function useConceptTree(): ConceptTreeContextValue {
  const tree = useContext(ConceptTreeContext)
  if (!tree) throw new Error('A row of the concept tree stands outside of it')
  return tree
}
