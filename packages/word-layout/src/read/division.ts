/*
 * Adds the side margins of the web page `div` that a paragraph names by id to the paragraph's own
 * indents.
 */
import type { ParagraphFormat, Reason } from '../model'
import { child, childValue, descendants, type MaybeElement, twips } from '../package/xml'

/** A paragraph that came from a web page may belong to a `div`, whose margins add to its indents. */
export function applyDivision(
  format: ParagraphFormat,
  properties: MaybeElement,
  webSettings: MaybeElement,
): { format: ParagraphFormat; unsupported?: Reason } {
  const id = childValue(properties, 'w:divId')
  if (id === undefined || !webSettings) return { format }
  const division = descendants(webSettings, 'w:div').find(
    ({ attributes }) => attributes['w:id'] === id,
  )
  // An id that matches no division leaves the format as it was and reports a reason.
  if (!division)
    return { format, unsupported: 'a paragraph in a division inside another, or in none' }
  // A missing margin counts as 0. An indent of 36 in a division with a left margin of 18 becomes
  // 54.
  const margin = (name: string) => twips(child(division, name), 'w:val') ?? 0
  return {
    format: {
      ...format,
      indentLeft: (format.indentLeft ?? 0) + margin('w:marLeft'),
      indentRight: (format.indentRight ?? 0) + margin('w:marRight'),
    },
    unsupported:
      margin('w:marTop') || margin('w:marBottom')
        ? 'a division with a margin above or below'
        : undefined,
  }
}
