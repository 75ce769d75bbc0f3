import { useTranslation } from '@pages/foundation/texts/translate'
import { useDeferredValue, useMemo } from 'react'
import type { FilledShelf } from '../data/library-types'
import { SeriesOptionsMenu } from '../menus/series-options-menu'
import { ShelfOptionsMenu } from '../menus/shelf-options-menu'
import { packShelfRows, ROW_INSET, SERIES_CAP_WIDTH, type ShelfRun } from './pack-shelf'
import { ShelfBookItem } from './shelf-book-item'
import type { ShelfDrop } from './shelf-drop'
import { ShelfPlank } from './shelf-plank'

const ROW_SPACING = 64
const EMPTY_ROW_HEIGHT = 104
/** As many as a tall window shows. The books below them follow at once, but the first screen doesn't wait for them. */
const FIRST_ROWS = 4

type LibraryShelfProps = {
  readonly contents: FilledShelf
  readonly name: string
  readonly width: number
  readonly drop: ShelfDrop | null
  readonly openProjectId: number | null
  readonly onOpen: (projectId: number) => void
}

/**
 * The books of all rows are siblings, placed by their coordinates: one that wraps to another row stays
 * mounted, and keeps its open popover or the gesture on its seam.
 */
export function LibraryShelf({
  contents: { shelf, units },
  name,
  width,
  drop,
  openProjectId,
  onOpen,
}: LibraryShelfProps) {
  const { t } = useTranslation()
  const shelfId = shelf?.id ?? null
  const rows = useMemo(
    () => packShelfRows(units, width - 2 * ROW_INSET, ROW_SPACING),
    [units, width],
  )
  const shownRows = useDeferredValue(Number.POSITIVE_INFINITY, FIRST_ROWS)
  const height = units.length > 0 ? rows.at(-1)!.baseline : EMPTY_ROW_HEIGHT
  const placement = drop?.kind === 'place' && drop.shelfId === shelfId ? drop : null

  const items = rows.slice(0, shownRows).flatMap(({ runs, baseline }, row) => {
    const bottom = units.length > 0 ? height - baseline : 0
    const ids = runs.flatMap(({ books }) => books.map(({ project }) => project.id))
    const runItems = runs.flatMap(run => [
      ...run.books.map(({ project, ...box }) => (
        <ShelfBookItem
          key={project.id}
          {...{ ...box, project, bottom, onOpen }}
          seriesName={run.unit.series?.name}
          isOpen={project.id === openProjectId}
          nextInRowId={ids[ids.indexOf(project.id) + 1]}
          dropSide={placement?.target?.projectId === project.id ? placement.target.side : undefined}
          pushOffset={
            drop?.kind === 'push' && drop.projectId === project.id ? drop.offset : undefined
          }
        />
      )),
      // biome-ignore lint/suspicious/noArrayIndexKey: a series has one rail in each row that it spans
      <SeriesRail key={`${run.unit.key} ${row}`} {...{ run, runs, width, shelfId, bottom }} />,
    ])
    return [...runItems, <ShelfPlank key={`plank ${baseline}`} bottom={bottom} />]
  })
  return (
    <section
      aria-label={name}
      data-shelf-id={shelfId ?? ''}
      data-canvas-anchor={`shelf:${shelfId ?? 'stories'}`}
    >
      <h2 className="mb-10 flex items-center justify-center">
        <ShelfOptionsMenu
          shelf={shelf}
          name={name}
          count={units.reduce((sum, { books }) => sum + books.length, 0)}
        />
      </h2>
      <div
        className="shelf-rows"
        data-drop={(placement && !placement.target) || undefined}
        style={{ height }}
      >
        {units.length === 0 && <p className="shelf-hint">{t('overview.library.emptyShelf')}</p>}
        {items}
      </div>
    </section>
  )
}

type Run = ShelfRun<FilledShelf['units'][number]>

type SeriesRailProps = {
  readonly run: Run
  /** All runs of the row. */
  readonly runs: readonly Run[]
  readonly width: number
  readonly shelfId: number | null
  readonly bottom: number
}

/** Bookends around the books of a series, and its name below the plank. */
function SeriesRail({ run, runs, width, shelfId, bottom }: SeriesRailProps) {
  const { series, books } = run.unit
  if (!series) return null
  const { left, right } = bookendsOf(run)
  const nameWidth = roomForName(run, runs, width)
  return (
    <div className="series-rail" style={{ left, width: right - left, bottom }}>
      <div style={{ width: nameWidth }}>
        <SeriesOptionsMenu series={series} shelfId={shelfId} count={books.length} />
      </div>
    </div>
  )
}

function bookendsOf({ books }: Run) {
  const [first, last] = [books[0]!, books.at(-1)!]
  return {
    left: ROW_INSET + first.left - SERIES_CAP_WIDTH,
    right: ROW_INSET + last.left + last.width + SERIES_CAP_WIDTH,
  }
}

/** The name of a short series reaches under the books beside it, as far as the next series. */
function roomForName(run: Run, runs: readonly Run[], rowWidth: number): number {
  const series = runs.filter(({ unit }) => unit.series)
  const at = series.indexOf(run)
  const [before, after] = [series[at - 1], series[at + 1]]
  const { left, right } = bookendsOf(run)
  const middle = (left + right) / 2
  return (
    2 *
    Math.min(
      middle - (before ? bookendsOf(before).right : 0),
      (after ? bookendsOf(after).left : rowWidth) - middle,
    )
  )
}
