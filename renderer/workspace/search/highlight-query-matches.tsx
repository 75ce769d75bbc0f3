import { anyOfWords } from '@shared/utils/any-of-words'
import type { ReactNode } from 'react'

export function highlightQueryMatches(text: string, query: string): ReactNode {
  const terms = [...new Set(query.split(/\s+/).filter(Boolean))]
  if (terms.length === 0) return text
  const pieces = text.split(anyOfWords(terms, 'i'))
  if (pieces.length === 1) return text
  // Every second piece is one that the pattern has caught.
  return pieces.map((piece, at) =>
    // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of one text never move
    at % 2 === 1 ? <mark key={`${piece}-${at}`}>{piece}</mark> : piece,
  )
}
