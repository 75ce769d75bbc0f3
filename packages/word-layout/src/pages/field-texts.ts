/*
 * Turns a page field into text from the places and counts of an earlier pass, and gives an empty
 * text where the number it needs is not known.
 */
import type { PageItem } from '../model'
import { writeFieldResult } from '../numbers/field-format'
import type { PassResult, Place } from '../result'

/** What a page field shows, going by the pass before. In the first pass nothing has a place yet. */
export function fieldText(item: PageItem, section: number, before: PassResult | undefined): string {
  const placeOf = (name: string | undefined) => before?.places.get(name ?? '')
  const written = (number: number | undefined, text?: string) =>
    number === undefined ? '' : writeFieldResult(item.format, number, text)
  switch (item.type) {
    case 'pageCount':
      if (item.scope === 'section') return written(before?.sectionPageCounts[section])
      // The total of a pass that stopped early is not shown.
      return written(before?.stoppedAt ? undefined : before?.pageCount)
    case 'pageNumber':
      return written(placeOf(item.field)?.pageNumber, placeOf(item.field)?.text)
    case 'sectionNumber':
      // Sections are indexed from 0 but shown from 1. A field without a place uses the section
      // passed in.
      return written((placeOf(item.field)?.section ?? section) + 1)
    case 'pageReference': {
      const place = placeOf(item.bookmark)
      if (!place) return ''
      return written(
        place.pageNumber,
        item.relative || item.inNote ? relativeText(place, placeOf(item.relative)) : place.text,
      )
    }
  }
}

function relativeText(target: Place, field: Place | undefined): string {
  // A field without a place also ends here, since undefined equals no page number. On a shared
  // page, order 3 for the target and 5 for the field gives "above".
  if (field?.page !== target.page) return `on page ${target.text}`
  return target.order < field.order ? 'above' : 'below'
}
