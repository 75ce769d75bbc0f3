import type { LibraryOrganization } from '@pages/foundation/data/library/library-organization'
import type { LibraryProject } from '@pages/foundation/data/library/project-lists'
import type { ProjectPlacement } from '@shared/library/library-placement'
import { createContext, use } from 'react'
import type { useShelfGaps } from '../data/use-shelf-gaps'

export type Bookshelf = {
  readonly projects: readonly LibraryProject[]
  readonly organization: LibraryOrganization
  readonly defaultShelfName: string
  readonly isPlacing: boolean
  readonly placeProject: (placement: ProjectPlacement) => void
}

/** For menus. Books don't read it: a change would render every one of them. */
export const BookshelfContext = createContext<Bookshelf | null>(null)

/** Never changes, so that each gap handle can use it without a mutation hook of its own. */
export const ShelfGapsContext = createContext<ReturnType<typeof useShelfGaps> | null>(null)

export const useBookshelf = () => use(BookshelfContext)!
