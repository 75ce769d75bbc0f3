import { SNIPPET_HIGHLIGHT_END, SNIPPET_HIGHLIGHT_START } from '@shared/search/search-snippet'
import { useMemo } from 'react'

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

export function SearchSnippet({ snippet, className }: { snippet: string; className?: string }) {
  const runs = useMemo(() => splitSnippetHighlights(snippet), [snippet])
  return (
    <div className={className}>
      {runs.map(({ text, highlighted }, at) =>
        // biome-ignore lint/suspicious/noArrayIndexKey: the runs of one snippet never move
        highlighted ? <mark key={at}>{text}</mark> : text,
      )}
    </div>
  )
}
