/*
 * Derives the shelf and series types from the organization's lists, so they follow any change made
 * to it there.
 */
import type { LibraryOrganization } from '@pages/foundation/data/library/library-organization'
import type { LibraryProject } from '@pages/foundation/data/library/project-lists'
import type { ShelfContents } from './shelf-contents'

export type Shelf = LibraryOrganization['shelves'][number]
export type Series = LibraryOrganization['series'][number]
export type FilledShelf = ShelfContents<LibraryProject, Shelf, Series>
