import { type Dimensions, footprintOfBook } from '../books/book-look'

/** What the rows keep free at each end of a plank. */
export const ROW_INSET = 16
export const SERIES_CAP_WIDTH = 14
const MIN_ROW_HEIGHT = 48
const SPINE_SPACING = 2
const COVER_SPACING = 12

type Book = Dimensions & { readonly shelf_gap_before: number }
type Unit<Project> = {
  readonly key: string
  readonly series: unknown
  readonly books: readonly { readonly project: Project }[]
}

export type PackedBook<Project> = {
  readonly project: Project
  /** From the start of the row. */
  readonly left: number
  readonly width: number
  readonly height: number
  /** The empty space before it. */
  readonly gap: number
}

/** The books of one unit that stand in one row. */
export type ShelfRun<Of extends Unit<unknown>> = {
  readonly unit: Of
  readonly books: PackedBook<Of['books'][number]['project']>[]
}

export type ShelfRow<Of extends Unit<unknown>> = {
  readonly runs: readonly ShelfRun<Of>[]
  /** The upper edge of the row's plank, from the top of the first row. */
  readonly baseline: number
}

/** Fills rows from the left. A book that is wider than a row stands alone in one. */
export function packShelfRows<Of extends Unit<Book>>(
  units: readonly Of[],
  rowWidth: number,
  rowSpacing: number,
): ShelfRow<Of>[] {
  const rows: ShelfRun<Of>[][] = [[]]
  let used = 0
  for (const unit of units) {
    const cap = unit.series ? SERIES_CAP_WIDTH : 0
    for (const { project } of unit.books) {
      const size = footprintOfBook(project)
      const run = rows.at(-1)!.at(-1)
      const previous = run?.books.at(-1)
      let isContinued = run?.unit === unit
      let gap = project.shelf_gap_before + spacingBetween(previous?.project, project)
      const fits = () => used + gap + size.width + (isContinued ? 0 : 2 * cap) <= rowWidth
      if (previous && !fits()) {
        rows.push([])
        ;[used, gap, isContinued] = [0, project.shelf_gap_before, false]
      }
      if (used === 0 && !fits()) gap = 0
      // `used` includes the end cap of the last run, which a further book of it pushes along.
      const book = { project, ...size, gap, left: used + gap + (isContinued ? -cap : cap) }
      if (isContinued) run?.books.push(book)
      else rows.at(-1)!.push({ unit, books: [book] })
      used = book.left + size.width + cap
    }
  }
  let baseline = -rowSpacing
  return rows.map(runs => {
    const heights = runs.flatMap(({ books }) => books.map(({ height }) => height))
    baseline += rowSpacing + Math.max(MIN_ROW_HEIGHT, ...heights)
    return { runs, baseline }
  })
}

function spacingBetween(previous: Book | undefined, book: Book): number {
  if (!previous) return 0
  return previous.shelf_face === 'cover' || book.shelf_face === 'cover'
    ? COVER_SPACING
    : SPINE_SPACING
}
