import { getDividerLine, getOrnamentMark } from '../content/divider'

/** Values of a book's look that both processes know. The drawings behind them belong to the pages. */
export const SHELF_FACES = ['spine', 'cover'] as const
export const BOOK_DESIGNS = ['cloth', 'leather', 'linen', 'vintage', 'modern', 'suede'] as const
export const BOOK_COVER_FRAMES = [
  'folio',
  'mitred',
  'heraldic',
  'straight-corners',
  'clipped-corners',
] as const

export type ShelfFace = (typeof SHELF_FACES)[number]
export type BookDesign = (typeof BOOK_DESIGNS)[number]
export type BookCoverFrame = 'none' | (typeof BOOK_COVER_FRAMES)[number]

const isOneOf = (values: readonly unknown[], value: unknown) => values.includes(value)

export const isShelfFace = (value: unknown): value is ShelfFace => isOneOf(SHELF_FACES, value)

export const isBookDesign = (value: unknown): value is BookDesign => isOneOf(BOOK_DESIGNS, value)

export const isBookCoverFrame = (value: unknown): value is BookCoverFrame =>
  value === 'none' || isOneOf(BOOK_COVER_FRAMES, value)

export const isBookCoverLine = (value: unknown): value is string => getDividerLine(value) !== null

export const isBookMark = (value: unknown): value is string =>
  value === 'none' || getOrnamentMark(value) !== null
