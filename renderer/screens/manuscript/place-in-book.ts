import type { PagedBook } from './use-manuscript-pages'

/** The reading position. It follows its paragraph when a changed chapter or font moves the pages. */
export type PlaceInBook = {
  /** Counted from the top of the first page, with its fraction; a cover is page 0. */
  readonly page: number
  readonly paragraph?: string
  /** From the beginning of that paragraph, in pages; negative above it. */
  readonly pagesBehind?: number
}

/** By paragraph: where it begins, in pages. */
export type ParagraphStarts = ReadonlyMap<string, number>

export function findParagraphs(book: PagedBook | undefined, firstPage: number): ParagraphStarts {
  const starts = new Map<string, number>()
  if (!book) return starts
  const { pageHeightPx } = book.model.format.config
  for (const { index, fragments } of book.pages) {
    for (const { entryId, y, ...fragment } of fragments) {
      const { attributes, entryId: ofEntry } = ('block' in fragment && fragment.block) || {}
      const paragraph =
        entryId ?? (attributes?.blockId ? `${ofEntry}:${attributes.blockId}` : undefined)
      if (paragraph && !starts.has(paragraph))
        starts.set(paragraph, index + firstPage + y / pageHeightPx)
    }
  }
  return starts
}

export function placeAt(page: number, starts: ParagraphStarts): PlaceInBook {
  let paragraph: string | undefined
  let pagesBehind = Number.POSITIVE_INFINITY
  for (const [candidate, start] of starts) {
    if (Math.abs(page - start) >= Math.abs(pagesBehind)) continue
    paragraph = candidate
    pagesBehind = page - start
  }
  return paragraph ? { page, paragraph, pagesBehind } : { page }
}

export function pageOf(
  { page, paragraph = '', pagesBehind = 0 }: PlaceInBook,
  starts: ParagraphStarts,
): number {
  const start = starts.get(paragraph)
  if (start === undefined) return page
  // sums of fractions miss a whole page by a hair
  return Math.max(0, Math.round((start + pagesBehind) * 1e4) / 1e4)
}
