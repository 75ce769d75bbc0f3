import type { ReactNode } from 'react'

const escapeForPattern = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')

/** Marks the words of a query wherever they stand in a text; a longer word goes before a shorter one. */
export function highlightQueryMatches(text: string, query: string): ReactNode {
  const terms = [...new Set(query.split(/\s+/).filter(Boolean))]
  if (terms.length === 0) return text
  const longestFirst = terms.toSorted((a, b) => b.length - a.length).map(escapeForPattern)
  const pieces = text.split(new RegExp(`(${longestFirst.join('|')})`, 'i'))
  if (pieces.length === 1) return text
  // Every second piece is one that the pattern has caught.
  return pieces.map((piece, at) =>
    // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of one text never move
    at % 2 === 1 ? <mark key={`${piece}-${at}`}>{piece}</mark> : piece,
  )
}
