import {
  canonicalLibraryOrder,
  getShelfUnitKey,
  type LibraryEntry,
} from '@shared/library/library-placement'

type Shelf = { readonly id: number }
type Series = { readonly id: number }

export type ShelfBookEntry<Project, SeriesOfBook> = {
  readonly project: Project
  readonly series: SeriesOfBook | null
  /** Counted from 1; none for a book that stands alone. */
  readonly seriesNumber: number | null
}

/** What stands together on a shelf: one book, or the books of a series. */
export type ShelfUnit<Project, SeriesOfBook> = {
  readonly key: string
  readonly series: SeriesOfBook | null
  readonly books: readonly ShelfBookEntry<Project, SeriesOfBook>[]
}

export type ShelfContents<Project, NamedShelf, SeriesOfBook> = {
  /** Null is the default shelf. */
  readonly shelf: NamedShelf | null
  readonly units: readonly ShelfUnit<Project, SeriesOfBook>[]
}

/** Sets the books on their shelves, the default shelf first; empty shelves are there, too. */
export function groupLibraryIntoShelves<
  Project extends LibraryEntry,
  NamedShelf extends Shelf,
  SeriesOfBook extends Series,
>(
  projects: readonly Project[],
  {
    shelves,
    series: allSeries,
  }: { readonly shelves: readonly NamedShelf[]; readonly series: readonly SeriesOfBook[] },
): ShelfContents<Project, NamedShelf, SeriesOfBook>[] {
  type Unit = Omit<ShelfUnit<Project, SeriesOfBook>, 'books'> & {
    books: ShelfBookEntry<Project, SeriesOfBook>[]
  }
  const contents = [null, ...shelves].map(shelf => ({ shelf, units: [] as Unit[] }))
  const byShelfId = new Map(contents.map(content => [content.shelf?.id ?? null, content]))
  const seriesById = new Map(allSeries.map(series => [series.id, series]))

  for (const project of canonicalLibraryOrder(projects)) {
    const { units, shelf } = byShelfId.get(project.shelf_id) ?? contents[0]!
    const series = seriesById.get(project.series_id ?? 0) ?? null
    const key = getShelfUnitKey({ ...project, shelf_id: shelf?.id ?? null })
    const book = { project, series, seriesNumber: series && project.series_position + 1 }
    const last = units.at(-1)
    if (last?.key === key) last.books.push(book)
    else units.push({ key, series, books: [book] })
  }
  return contents
}

/** How many books each series has in the library, on whatever shelves. */
export function seriesSizes(projects: readonly LibraryEntry[]): Map<number, number> {
  const sizes = new Map<number, number>()
  for (const { series_id } of projects) {
    if (series_id !== null) sizes.set(series_id, (sizes.get(series_id) ?? 0) + 1)
  }
  return sizes
}
