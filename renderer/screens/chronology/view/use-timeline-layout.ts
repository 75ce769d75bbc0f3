/*
 * Derives what the timeline draws from the dates, the width and the stored view. Dates are placed
 * on era rows, split into the main row and the concept rows, and then laid out in lanes for the
 * current zoom and detail mode. The view lives in jotai atoms per project, and changeView writes
 * to the same atom that the render reads.
 */
import type { ProjectDateEntry } from '@pages/foundation/data/attributes/attribute-dates'
import { openProjectUuidAtom } from '@pages/workspace/open-project'
import type { Calendar } from '@shared/calendar/calendar'
import { useAtomValue, useStore, type WritableAtom } from 'jotai'
import { useMemo } from 'react'
import type { DetailMode } from '../layout/event-lanes'
import { placeEventsOnEraRows, splitConceptRows } from '../layout/timeline-events'
import {
  createScale,
  separatingScale,
  type TimelineScale,
  type TimelineView,
} from '../layout/timeline-scale'
import { MONTH_TICKS_FROM } from '../layout/timeline-ticks'
import { layoutRows } from '../layout/vertical-layout'
import { timelineViewAtoms } from './view-preferences'

export type ChangeView = (next: (scale: TimelineScale) => TimelineView) => void

const OVERVIEW_FROM_EVENTS_IN_VIEW = 200
const DETAIL_FROM_ZOOM = 3

type TimelineData = {
  readonly entries: readonly ProjectDateEntry[]
  readonly calendar: Calendar
  readonly conceptRowIds: readonly number[]
}

/** Placing and merging run when the data changes, lanes when the zoom does; panning repeats neither. */
export function useTimelineLayout(
  { entries, calendar, conceptRowIds }: TimelineData,
  width: number,
) {
  const store = useStore()
  const { eraRows, placed } = useMemo(
    () => placeEventsOnEraRows(entries, calendar),
    [entries, calendar],
  )
  const isEmpty = placed.length === 0
  const atoms = timelineViewAtoms(useAtomValue(openProjectUuidAtom))
  // An empty timeline pans and zooms in an atom of its own, so the stored view of the project
  // stays as it was.
  const viewAtom: WritableAtom<TimelineView, [TimelineView], void> = isEmpty
    ? atoms.emptyView
    : atoms.view
  const view = useAtomValue(viewAtom)
  const split = useMemo(() => splitConceptRows(placed, conceptRowIds), [placed, conceptRowIds])
  const separating = useMemo(
    () => separatingScale([...split.main, ...split.rows.flatMap(row => row.events)]),
    [split],
  )
  const scale = useMemo(
    () => createScale(eraRows, width, view, separating),
    [eraRows, width, view, separating],
  )

  // Taken out of the scale, which is a new object after each pan: with the scale itself as a
  // dependency, the lanes would be laid out again every time.
  const { pixelsPerYear } = scale
  const mode = detailMode(scale, placed.length)
  const layout = useMemo(() => layoutRows(split, pixelsPerYear, mode), [split, pixelsPerYear, mode])

  // From the store: several wheel events can arrive between two renders.
  const changeView: ChangeView = next =>
    store.set(viewAtom, next(createScale(eraRows, width, store.get(viewAtom), separating)))
  return { ...layout, placed, scale, mode, changeView, isEmpty }
}

/**
 * Dividing by the zoom estimates how many events are in view. With 1000 events, zoom 4 gives 250
 * and the overview; zoom 5 gives exactly 200, which is not above the limit, and so detail, as 5 is
 * at least 3. The crowding test comes first and wins even at a high zoom.
 */
function detailMode({ zoom, pixelsPerYear }: TimelineScale, eventCount: number): DetailMode {
  if (eventCount / zoom > OVERVIEW_FROM_EVENTS_IN_VIEW) return 'overview'
  return zoom >= DETAIL_FROM_ZOOM || pixelsPerYear >= MONTH_TICKS_FROM ? 'detail' : 'compact'
}
