/** They stand around the found words of a snippet. No text of a writer holds them. */
export const SNIPPET_HIGHLIGHT_START = '\uE000'
export const SNIPPET_HIGHLIGHT_END = '\uE001'

/** How many documents a search finds at most. */
export const MOST_SEARCH_RESULTS = 50

export function stripSnippetHighlights(snippet: string): string {
  return snippet.replace(/[\uE000\uE001]/g, '')
}

export function hasSnippetHighlight(snippet: string): boolean {
  return snippet.includes(SNIPPET_HIGHLIGHT_START)
}
