import { foldName } from '@shared/search/fold-name'
import {
  SNIPPET_HIGHLIGHT_END,
  SNIPPET_HIGHLIGHT_START,
  stripSnippetHighlights,
} from '@shared/search/search-snippet'
import { useMemo } from 'react'
import type { FoundWords } from '../typing/text-focus'

export type SnippetRun = { readonly text: string; readonly highlighted: boolean }

const marks = new RegExp(`([${SNIPPET_HIGHLIGHT_START}${SNIPPET_HIGHLIGHT_END}])`)

/** The snippet in runs of found and other words, without the marks between them. */
export function splitSnippetHighlights(snippet: string): SnippetRun[] {
  const runs: SnippetRun[] = []
  let highlighted = false
  for (const text of snippet.split(marks)) {
    if (marks.test(text)) highlighted = text === SNIPPET_HIGHLIGHT_START
    else if (text !== '') runs.push({ text, highlighted })
  }
  return runs
}

/** The characters before the first found word for which the two lines of a result have room. */
const LEAD = 40

/** The snippet from a few words before the first found one, which would else lie beyond what is shown. */
export function beginNearMatch(snippet: string): string {
  const match = snippet.indexOf(SNIPPET_HIGHLIGHT_START)
  if (match <= LEAD) return snippet
  const blank = snippet.indexOf(' ', match - LEAD)
  const start = blank >= 0 && blank < match ? blank + 1 : match
  return `...${snippet.slice(start)}`
}

/** Long enough to stand only once in a text. */
const PASSAGE = 80

const FOUND_WORDS = /(?:\uE000[^\uE001]*\uE001[^\p{L}\p{N}\n\uE000]*)+/gu

/** The words that the snippet marks side by side: those that were typed, or else the first ones. */
export function findShownWords(snippet: string, query: string): FoundWords | null {
  const found = Array.from(snippet.matchAll(FOUND_WORDS), ({ index, 0: marked }) => ({
    index,
    words: stripSnippetHighlights(marked.slice(0, marked.lastIndexOf(SNIPPET_HIGHLIGHT_END))),
  }))
  const typed = foldName(query)
  const chosen = found.find(({ words }) => foldName(words) === typed) ?? found[0]
  if (!chosen) return null
  const line = stripSnippetHighlights(snippet.slice(chosen.index).split('\n')[0]!)
  const text = line.replace(/\.{3}$/, '')
  const passage = text.length > PASSAGE ? text.slice(0, PASSAGE).replace(/\S*$/, '') : text
  return { words: chosen.words, passage: passage.trim() }
}

export function SearchSnippet({ snippet, className }: { snippet: string; className?: string }) {
  const runs = useMemo(() => splitSnippetHighlights(beginNearMatch(snippet)), [snippet])
  return (
    <div className={className}>
      {runs.map(({ text, highlighted }, at) =>
        // biome-ignore lint/suspicious/noArrayIndexKey: the runs of one snippet never move
        highlighted ? <mark key={at}>{text}</mark> : text,
      )}
    </div>
  )
}
