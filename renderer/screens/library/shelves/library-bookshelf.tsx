/*
 * Draws the library as shelves of books and carries out what dragging or a menu does to them.
 * `useArrangement` sits between the given projects and the rest: it shows the result of a
 * placement or push at once, and remembers the last placement for the focus and for screen
 * readers. The arranged projects then feed the drag, the grouping into shelves and the menus, so
 * all of them see the same order. Shelves are drawn once the width is measured, since their rows
 * are packed to it.
 */
import { DndContext, DragOverlay } from '@dnd-kit/core'
import type { LibraryOrganization } from '@pages/foundation/data/library/library-organization'
import type { LibraryProject } from '@pages/foundation/data/library/project-lists'
import { useElementSize } from '@pages/foundation/kit/watch/use-element-size'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ProjectPlacement } from '@shared/library/library-placement'
import { useEffect, useMemo, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { ProjectBook } from '../books/project-book'
import type { FilledShelf } from '../data/library-types'
import { groupLibraryIntoShelves, seriesSizes } from '../data/shelf-contents'
import { usePlaceProject } from '../data/use-place-project'
import { useShelfGaps } from '../data/use-shelf-gaps'
import { SeriesOptionsMenu } from '../menus/series-options-menu'
import { BookshelfContext, ShelfGapsContext } from './bookshelf-context'
import { LibraryShelf } from './library-shelf'
import { useBookDrag } from './use-book-drag'
import './shelves.css'

type LibraryBookshelfProps = {
  readonly projects: readonly LibraryProject[]
  readonly organization: LibraryOrganization
  readonly openProjectId: number | null
  readonly onOpen: (projectId: number) => void
}

/** All shelves, as one area in which books are dragged. */
export function LibraryBookshelf({
  projects: given,
  organization,
  openProjectId,
  onOpen,
}: LibraryBookshelfProps) {
  const { t } = useTranslation()
  const root = useRef<HTMLDivElement>(null)
  // The functions of the first render stay valid: they only use the query client and `mutate`.
  const [gaps] = useState(useShelfGaps())
  const [size, sizeRef] = useElementSize()
  const { projects, place, push, isPlacing, lastPlaced, lastMoved } = useArrangement(given)
  // A drag ends in one of two ways: `place` gives the book a new position, `push` only changes
  // gaps. `drop` is the preview of that while the drag lasts; each shelf picks out what concerns
  // it.
  const { dragged, drop, dndProps } = useBookDrag({ root, projects, onPlace: place, onPush: push })
  const shelves = useMemo(
    () => groupLibraryIntoShelves(projects, organization),
    [projects, organization],
  )
  const defaultShelfName = organization.defaultShelfName ?? t('overview.stories')

  // A book that moves to another shelf is mounted again, and would lose the focus. A frame later: its menu, which is
  // removed with it, first returns the focus itself.
  useEffect(() => {
    if (!lastMoved) return
    // Effects run after the commit, so this finds the book where it stands now, not the element
    // that was removed.
    const book = root.current?.querySelector<HTMLElement>(
      `[data-book-id="${lastMoved.projectId}"] .book`,
    )
    const frame = requestAnimationFrame(() => book?.focus())
    return () => cancelAnimationFrame(frame)
  }, [lastMoved])

  // The empty div spans the area only to be measured. The dragged copy is drawn into the body, yet
  // stays inside `DndContext` for React, as a portal keeps its context. `inert` keeps focus and
  // clicks away from the copy, whose original is still on the shelf.
  return (
    <BookshelfContext
      value={{ projects, organization, defaultShelfName, isPlacing, placeProject: place }}
    >
      <DndContext {...dndProps}>
        <div ref={sizeRef} />
        <ShelfGapsContext value={gaps}>
          <div ref={root} className="grid grid-cols-1 gap-16" data-focus-in-place="[data-book-id]">
            {size &&
              shelves.map(contents => (
                <LibraryShelf
                  key={contents.shelf?.id ?? 'default'}
                  name={contents.shelf?.name ?? defaultShelfName}
                  width={size.width}
                  {...{ contents, drop, openProjectId, onOpen }}
                />
              ))}
            <SeriesWithoutBooks {...{ projects, organization }} />
          </div>
        </ShelfGapsContext>
        <PlacementSpeech placement={lastPlaced} {...{ projects, shelves, defaultShelfName }} />
        {createPortal(
          <DragOverlay dropAnimation={null} className="cursor-grabbing">
            {dragged && (
              <div inert>
                <ProjectBook
                  project={dragged}
                  seriesName={organization.series.find(({ id }) => id === dragged.series_id)?.name}
                />
              </div>
            )}
          </DragOverlay>,
          document.body,
        )}
      </DndContext>
    </BookshelfContext>
  )
}

/** On the shelves, a series hangs from its books. */
function SeriesWithoutBooks({
  projects,
  organization,
}: Pick<LibraryBookshelfProps, 'projects' | 'organization'>) {
  const { t } = useTranslation()
  const sizes = seriesSizes(projects)
  // Their menus would otherwise be nowhere to open, since a shelf draws a series menu only beside
  // books.
  const series = organization.series.filter(({ id }) => !sizes.has(id))
  if (series.length === 0) return null
  return (
    <div className="flex flex-wrap items-center justify-center gap-x-2 text-xs text-muted-foreground">
      {t('overview.library.seriesWithoutBooks')}
      {series.map(each => (
        <SeriesOptionsMenu key={each.id} series={each} shelfId={null} count={0} />
      ))}
    </div>
  )
}

type SpeechProps = {
  readonly placement: ProjectPlacement | null
  readonly projects: readonly LibraryProject[]
  readonly shelves: readonly FilledShelf[]
  readonly defaultShelfName: string
}

/** Announces the new place of a book to screen readers. */
function PlacementSpeech({ placement, projects, shelves, defaultShelfName }: SpeechProps) {
  const { t } = useTranslation()
  const say = ({ projectId, shelfId, target }: ProjectPlacement) => {
    const nameOf = (id: number) => projects.find(project => project.id === id)?.name ?? ''
    // The default shelf has no `shelf` object, so a `shelfId` of null matches nothing here, and
    // its name comes from `defaultShelfName` below.
    const shelf = shelves.find(({ shelf }) => shelf?.id === shelfId)?.shelf?.name
    // A side of "before" or "after" completes the text key. Without a target, the book went to the
    // end of the shelf.
    const place = target
      ? t(`sidebar.drag.${target.side}`, { name: nameOf(target.projectId) })
      : t('sidebar.drag.lastIn', { name: shelf ?? defaultShelfName })
    return t('sidebar.drag.moved', { name: nameOf(projectId), place })
  }
  // The paragraph stays mounted while empty, because screen readers announce changes inside a live
  // region they already know.
  return (
    <p aria-live="polite" className="sr-only">
      {placement && say(placement)}
    </p>
  )
}

/** The query cache notifies components with a delay; until then a dropped book would jump back. */
function useArrangement(given: readonly LibraryProject[]) {
  const { placeProject, isPending } = usePlaceProject()
  const { saveGaps } = useShelfGaps()
  // Holds the arranged projects together with the `given` array they were made from. The pair
  // counts only while that same array is still passed in: once the cache delivers a new one, the
  // identity check below fails and the new data wins, with no effect needed to clear the state.
  const [kept, keep] = useState<{ given: typeof given; projects: typeof given } | null>(null)
  const [lastPlaced, setLastPlaced] = useState<ProjectPlacement | null>(null)
  /** To another shelf. */
  const [lastMoved, setLastMoved] = useState<ProjectPlacement | null>(null)
  return {
    projects: kept?.given === given ? kept.projects : given,
    isPlacing: isPending,
    lastPlaced,
    lastMoved,
    place: (placement: ProjectPlacement) => {
      keep({ given, projects: placeProject(placement) })
      setLastPlaced(placement)
      // Null is the default shelf, so a move from there to shelf 7 compares null with 7 and sets
      // `lastMoved`. Within one shelf the book stays mounted and keeps its focus, so `lastMoved`
      // is left alone.
      const from = given.find(({ id }) => id === placement.projectId)?.shelf_id
      if (from !== placement.shelfId) setLastMoved(placement)
    },
    // Sets neither placement: a push is not announced here, and moves no focus.
    push: (gaps: Parameters<typeof saveGaps>[0]) => keep({ given, projects: saveGaps(gaps) }),
  }
}
