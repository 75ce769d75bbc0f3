import {
  type ProjectDateEntry,
  rangeOfEvent,
  useProjectConceptDates,
} from '@pages/foundation/data/attributes/attribute-dates'
import { type PickedDate, toPickedDate } from '@shared/concepts/date-values'

const lastPicked = new Map<number, PickedDate>()

/**
 * Where the picker opens when it has no value: at the date that the writer last picked in the
 * project, or else in the midst of the book's dates. These are only read while `isNeeded`.
 */
export function useOpeningDate(projectId: number, isNeeded: boolean) {
  const remembered = lastPicked.get(projectId)
  const events = useProjectConceptDates(isNeeded && !remembered ? projectId : null)
  return {
    date: remembered ?? middleDate(events.data ?? []),
    isLoading: events.isLoading,
    remember: (date: PickedDate) => lastPicked.set(projectId, date),
  }
}

/** The middle one, because a few dates from ancient times would move an average. */
function middleDate(events: readonly ProjectDateEntry[]): PickedDate | null {
  const dates = events
    .flatMap(event => toPickedDate(rangeOfEvent(event.date).start) ?? [])
    .sort((a, b) => a.year - b.year)
  return dates[Math.floor(dates.length / 2)] ?? null
}
