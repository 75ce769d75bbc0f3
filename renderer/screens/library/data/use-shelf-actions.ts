/*
 * Offers the changes of shelves as mutations built on `useLibraryChange`.
 */
import { useLibraryChange } from './use-library-change'

type NamedShelf = { readonly shelfId: number; readonly name: string }

/**
 * Only `deleteShelf` sets `movesCanvasImages`, since pictures that hung from the deleted shelf may
 * hang from another one afterwards.
 */
export const useShelfActions = () => ({
  createShelf: useLibraryChange((name: string) => window.api.createShelf(name)),
  renameShelf: useLibraryChange(({ shelfId, name }: NamedShelf) =>
    window.api.renameShelf(shelfId, name),
  ),
  renameDefaultShelf: useLibraryChange((name: string) => window.api.renameDefaultShelf(name)),
  deleteShelf: useLibraryChange((shelfId: number) => window.api.deleteShelf(shelfId), {
    movesCanvasImages: true,
  }),
  reorderShelves: useLibraryChange((shelfIds: readonly number[]) =>
    window.api.reorderShelves(shelfIds),
  ),
})
