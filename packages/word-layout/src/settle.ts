/*
 * Repeats a layout, feeding each pass the one before it, until two in a row agree on places, page
 * count and section page counts. If the third still differs, `guess` decides: the third pass comes
 * back with a reason on one page, or the first comes back unsettled.
 */
import type { LayoutResult, PassResult, Place } from './result'

const MOVING_NUMBERS = 'page numbers that move when the pages are laid out with them'

/** Page fields change line widths, and so pages: lays out until two passes agree, three times at most. */
export function relayOutUntilSettled(
  layOut: (before?: PassResult) => PassResult,
  guess: boolean,
): LayoutResult {
  const first = layOut()
  const second = layOut(first)
  if (agree(first, second)) return { ...second, settled: true }
  const third = layOut(second)
  if (agree(second, third)) return { ...third, settled: true }
  if (!guess) return { ...first, settled: false }
  // The lowest page with a moved place gets the reason: moves on pages 7 and 4 give 4. If only
  // counts differ, nothing moved and `pageCount` stands.
  const page = movedPlaces(second, third).reduce(
    (lowest, place) => Math.min(lowest, place.page),
    third.pageCount,
  )
  const pages = third.pages.map((each, index) =>
    index + 1 === page ? { ...each, guesses: [...(each.guesses ?? []), MOVING_NUMBERS] } : each,
  )
  return { ...third, pages, settled: true }
}

function movedPlaces(earlier: PassResult, later: PassResult): Place[] {
  return [...later.places].flatMap(([name, place]) => {
    const was = earlier.places.get(name)
    return was?.page === place.page && was.text === place.text ? [] : [place]
  })
}

function agree(a: PassResult, b: PassResult): boolean {
  // Two stopped passes agree here whatever their counts; a stopped and a finished one never do.
  const countOf = ({ stoppedAt, pageCount }: PassResult) => (stoppedAt ? undefined : pageCount)
  return (
    a.places.size === b.places.size &&
    movedPlaces(a, b).length === 0 &&
    countOf(a) === countOf(b) &&
    a.sectionPageCounts.join() === b.sectionPageCounts.join()
  )
}
