import { type BookShape, leaningBox } from '@pages/features/books/book-shape'
import type { ShelvedProject } from '@pages/foundation/data/library/project-lists'

/** A book's colour and the face it shows are no part of this: "Reset to default" keeps them. */
export const DEFAULT_APPEARANCE = {
  spine_width: 52,
  spine_height: 188,
  spine_lean_degrees: 0,
  spine_text_color: null,
  spine_text_flipped: 1,
  book_mark: 'none',
  cover_frame: 'mitred',
  cover_line: 'straight',
  cover_mark: 'DiamondIcon',
} as const

export type LookPatch = Partial<
  Pick<ShelvedProject, keyof typeof DEFAULT_APPEARANCE | 'color' | 'shelf_face'>
>

export type Dimensions = Pick<
  ShelvedProject,
  'shelf_face' | 'spine_width' | 'spine_height' | 'spine_lean_degrees'
>

const COVER_PROPORTION = 2 / 3

export const shapeOfBook = (book: Dimensions): BookShape => ({
  width:
    book.shelf_face === 'cover'
      ? Math.round(book.spine_height * COVER_PROPORTION)
      : book.spine_width,
  height: book.spine_height,
  lean: book.spine_lean_degrees,
})

/** The room that a book takes on its shelf, lean included. */
export function footprintOfBook(book: Dimensions) {
  const { width, height } = leaningBox(shapeOfBook(book))
  return { width: Math.ceil(width), height: Math.ceil(height) }
}

/** A field that the patch leaves undefined keeps its stored value. */
export const withLook = (project: ShelvedProject, patch: LookPatch): ShelvedProject => ({
  ...project,
  ...Object.fromEntries(Object.entries(patch).filter(([, value]) => value !== undefined)),
})
