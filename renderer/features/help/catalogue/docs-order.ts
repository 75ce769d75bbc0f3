/*
 * Orders help pages by two measures and joins the results. The comparator ranks slugs by the fixed
 * reading list and then alphabetically; walking the pages in that order gives folders and pages
 * their chapter numbers. Those numbers sort the pages again, and the reading sequence puts the
 * guided pages first and the rest behind them by number.
 */
import type { DocsPageRecord } from './docs-page'
import { docsSections } from './docs-sections'

type Pages = readonly DocsPageRecord[]

/** The way through the guide. All other pages follow it. */
export const DOCS_READING_ORDER: readonly string[] = [
  'introduction',
  'getting-started/your-first-project',
  'getting-started/finding-your-way',
  'worldbuilding/concepts/overview',
  'worldbuilding/concepts/sidebar',
  'worldbuilding/concepts/places',
  'worldbuilding/concepts/relationships',
  'writing/segments/overview',
  'writing/segments/sidebar',
  'writing/segments/folders',
  'writing/segments/scenes',
  'writing/editor/setup',
  'writing/editor/focus-mode',
  'writing/editor/formatting',
  'writing/editor/mentions',
  'writing/manuscripts/assembling',
  'writing/manuscripts/reading',
  'writing/manuscripts/exporting',
  'workspace/themes',
  'workspace/notes',
  'workspace/tags',
  'workspace/versions',
  'workspace/backups',
  'workspace/sync',
]

const { compare } = new Intl.Collator('en')
/**
 * Compares runs of digits as numbers, so that "2.10" comes after "2.9".
 */
const { compare: compareNumbers } = new Intl.Collator('en', { numeric: true })

/**
 * A slug outside the list gets the list's length: it ranks behind the listed ones and ties with
 * its like, which the slug then settles.
 */
function readingPosition({ slug }: DocsPageRecord) {
  const position = DOCS_READING_ORDER.indexOf(slug)
  return position < 0 ? DOCS_READING_ORDER.length : position
}

export const compareDocsPages = (a: DocsPageRecord, b: DocsPageRecord) =>
  readingPosition(a) - readingPosition(b) || compare(a.slug, b.slug)

/** Numbers sections, folders and pages like chapters ("2.1.3"), by slug. */
export function numberDocsPaths(pages: Pages): ReadonlyMap<string, string> {
  const numbers = new Map(docsSections.map(({ slug, number }) => [slug, String(number)]))
  const childCounts = new Map<string, number>()
  for (const { slug } of pages.toSorted(compareDocsPages)) {
    const parts = slug.split('/')
    // A page outside the sections, such as "introduction", gets no number.
    if (!numbers.has(parts[0]!)) continue
    // Goes from the outside in, so that the parent has its number before the child needs it. If
    // "writing/segments/overview" comes first in its section, "writing/segments" becomes "3.1" and
    // the page "3.1.1".
    for (let depth = 1; depth < parts.length; depth += 1) {
      const parent = parts.slice(0, depth).join('/')
      const child = parts.slice(0, depth + 1).join('/')
      // A folder is numbered by its first page; later pages in it must not count it again.
      if (numbers.has(child)) continue
      const position = (childCounts.get(parent) ?? 0) + 1
      childCounts.set(parent, position)
      numbers.set(child, `${numbers.get(parent)}.${position}`)
    }
  }
  return numbers
}

export const hasDocsContent = ({ introduction, sections }: DocsPageRecord) =>
  introduction !== '' || sections.some(({ content }) => content.trim() !== '')

export function sortDocsPagesByNumber(pages: Pages): Pages {
  const numbers = numberDocsPaths(pages)
  // "0" puts the introduction before section 1, and "99" puts pages without a number behind the
  // sections.
  const numberOf = ({ slug }: DocsPageRecord) =>
    slug === 'introduction' ? '0' : (numbers.get(slug) ?? '99')
  return pages.toSorted(
    (a, b) => compareNumbers(numberOf(a), numberOf(b)) || compare(a.slug, b.slug),
  )
}

/**
 * Slugs that have no page, and pages without text, drop out.
 */
export const getGuidedDocsPages = (pages: Pages): Pages =>
  DOCS_READING_ORDER.flatMap(slug => pages.find(page => page.slug === slug) ?? []).filter(
    hasDocsContent,
  )

/** What "previous" and "next" lead through. */
export function buildDocsReadingSequence(pages: Pages): Pages {
  // `includes` below compares by identity, which works because sorting keeps the same page
  // objects.
  const guided = getGuidedDocsPages(pages)
  const others = sortDocsPagesByNumber(pages).filter(
    page => !guided.includes(page) && hasDocsContent(page),
  )
  return [...guided, ...others]
}
