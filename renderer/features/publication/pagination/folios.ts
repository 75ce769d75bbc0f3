import type { PrintedSection } from '@shared/manuscript/running-texts'
import type { PageNumberStyle } from '@shared/manuscript/vocabulary'
import type { PublicationPage } from './page-records'

/** The number of a page, and what runs above and below its text. */
export type PageFolio = Pick<PrintedSection, 'header' | 'footer'> & {
  readonly physicalPageIndex: number
  readonly formattedPageNumber: string
}

export function resolvePageFolios(
  pages: readonly PublicationPage[],
  sections: readonly PrintedSection[],
): PageFolio[] {
  const fallback = sections.find(({ kind }) => kind === 'body') ?? sections[0]
  const lastNumbers = new Map<PrintedSection | undefined, number>()
  let previous: number | undefined
  return pages.map(page => {
    const section = sections.find(({ id }) => id === page.sectionId) ?? fallback
    const { mode = 'restart', style = 'arabic', startAt = 1 } = section?.pageNumbering ?? {}
    const last = lastNumbers.get(section) ?? (mode === 'continue' ? previous : undefined)
    const number = last === undefined ? startAt : last + 1
    previous = number
    // A blank page before the first section is no page of that section.
    if (page.sectionId !== undefined || !page.blank) lastNumbers.set(section, number)
    return {
      physicalPageIndex: page.index,
      formattedPageNumber: formatPageNumber(number, style),
      header: page.blank ? undefined : section?.header,
      footer: page.blank ? undefined : section?.footer,
    }
  })
}

/** By entry id: the folio of the page on which the entry begins. */
export function resolveTocFolios(
  pages: readonly PublicationPage[],
  folios: readonly PageFolio[],
): ReadonlyMap<string, PageFolio> {
  return new Map(
    pages.flatMap(({ fragments, index }) =>
      fragments.flatMap(({ entryId }) => (entryId ? [[entryId, folios[index]!] as const] : [])),
    ),
  )
}

const ROMAN_NUMERALS = Object.entries({
  M: 1000,
  CM: 900,
  D: 500,
  CD: 400,
  C: 100,
  XC: 90,
  L: 50,
  XL: 40,
  X: 10,
  IX: 9,
  V: 5,
  IV: 4,
  I: 1,
})
const LARGEST_ROMAN = 3999

function formatPageNumber(number: number, style: PageNumberStyle): string {
  if (style === 'arabic' || number > LARGEST_ROMAN) return String(number)
  let rest = number
  let text = ''
  for (const [letters, value] of ROMAN_NUMERALS) {
    text += letters.repeat(Math.floor(rest / value))
    rest %= value
  }
  return style === 'roman_lower' ? text.toLowerCase() : text
}
