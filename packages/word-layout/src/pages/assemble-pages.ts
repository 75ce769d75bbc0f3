/*
 * Turns the flat list of entries that a pass leaves behind into its result. The entries are first
 * grouped under the page entry they follow, and the places, the section counts and the pages are
 * then each drawn from those groups. The order of the entries therefore matters: it decides which
 * page a box belongs to and which marker of a repeated name comes first.
 */
import { JOINED_SPACING, type LayoutDocument, type Reason } from '../model'
import type { Box, Page, PassResult, Place } from '../result'
import { remember } from '../utils'
import type { Entry } from './pass'

type PageEntries = { readonly start: Extract<Entry, { kind: 'page' }>; readonly rest: Entry[] }

export function assembleResult(
  document: LayoutDocument,
  entries: readonly Entry[],
  stoppedAt?: Reason,
): PassResult {
  const pages: PageEntries[] = []
  for (const entry of entries) {
    // An entry that comes before the first page entry has no group to join and is dropped.
    if (entry.kind === 'page') pages.push({ start: entry, rest: [] })
    else pages.at(-1)?.rest.push(entry)
  }
  const places = placesOf(pages)
  const bookmarks = [...places].filter(([name]) => document.bookmarks.has(name))
  return {
    pages: pages.map(page => assemblePage(document, page)),
    places,
    bookmarks: new Map(bookmarks.map(([name, { text }]) => [name, text])),
    pageCount: pages.length,
    sectionPageCounts: sectionPageCountsOf(document, pages),
    stoppedAt,
  }
}

/** The first line that carries a name gives its place. */
function placesOf(pages: readonly PageEntries[]): Map<string, Place> {
  const places = new Map<string, Place>()
  for (const [index, { start, rest }] of pages.entries()) {
    for (const entry of rest) {
      if (
        entry.kind !== 'marker' ||
        entry.name.startsWith(JOINED_SPACING) ||
        places.has(entry.name)
      )
        continue
      // `page` counts from 1, while `pageNumber` and `text` come from the page's start. `order` is
      // read before the name goes in, so names get 0, 1, 2 in the order they appear.
      places.set(entry.name, {
        page: index + 1,
        pageNumber: start.pageNumber,
        text: start.text,
        section: entry.section,
        order: places.size,
      })
    }
  }
  return places
}

/** A page counts for every section that has text on it. */
function sectionPageCountsOf(
  { blocks, sections }: LayoutDocument,
  pages: readonly PageEntries[],
): number[] {
  const counts = sections.map(() => 0)
  for (const { start, rest } of pages) {
    const onPage = rest.flatMap(entry =>
      entry.kind === 'box' ? [blocks[entry.block]!.section] : [],
    )
    // The set makes a section count once per page: a page of section 1 with boxes from sections 1,
    // 2 and 2 adds one to `counts[1]` and one to `counts[2]`.
    for (const section of new Set([start.page.section, ...onPage])) counts[section]!++
  }
  return counts
}

function assemblePage(document: LayoutDocument, { start, rest }: PageEntries): Page {
  const body = new Map<number, Box[]>()
  const endnotes = new Map<number, Box[]>()
  for (const entry of rest) {
    if (entry.kind !== 'box') continue
    // The body index wins over the endnote index, and a block with neither adds no box here.
    const { body: index, endnote = -1 } = document.blocks[entry.block]!
    if (index !== undefined) remember(body, index, () => []).push(entry.box)
    else if (endnote >= 0) remember(endnotes, endnote, () => []).push(entry.box)
  }
  const guesses = new Set(rest.flatMap(entry => (entry.kind === 'guess' ? [entry.reason] : [])))
  return {
    ...start.page,
    body: [...body].map(([index, content]) => ({ body: index, content })),
    footnotes: rest.flatMap(entry => (entry.kind === 'footnotes' ? entry.notes : [])),
    endnotes: [...endnotes].map(([index, content]) => ({
      noteNumber: document.endnotes[index]!.number,
      content,
    })),
    ...(guesses.size > 0 && { guesses: [...guesses] }),
  }
}
