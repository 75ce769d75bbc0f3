import { compileExpression, type TextMatch } from './bounded-expression'

export type SearchSettings = {
  readonly searchTerm: string
  readonly replaceTerm: string
  readonly caseSensitive: boolean
  readonly useRegex: boolean
  readonly wholeWord: boolean
}

/** Nobody types curly quotes into a search field, and few books have straight ones. */
const alikes: readonly (readonly [RegExp, string])[] = [
  [/['’‘]/g, "['’‘]"],
  [/["“”„]/g, '["“”„]'],
]

const LETTER = '[\\p{L}\\p{M}\\p{N}_]'

/** What finds a term in a line; nothing for an empty one, or for an expression that cannot be used. */
export function searchPattern({
  searchTerm,
  caseSensitive,
  useRegex,
  wholeWord,
}: SearchSettings): ((text: string) => TextMatch[]) | null {
  if (searchTerm === '') return null
  const flags = caseSensitive ? 'u' : 'iu'
  const [before, after] = wholeWord ? [`(?<!${LETTER})`, `(?!${LETTER})`] : ['', '']
  try {
    if (useRegex) return compileExpression(searchTerm, flags, [before, after])
    const pattern = new RegExp(before + literalSource(searchTerm) + after, `g${flags}`)
    return text =>
      Array.from(text.matchAll(pattern), ({ index, 0: words }) => ({
        from: index,
        to: index + words.length,
      }))
  } catch {
    return null
  }
}

function literalSource(term: string): string {
  const escaped = term.replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&')
  return alikes.reduce(
    (source, [letters, anyOfThem]) => source.replace(letters, anyOfThem),
    escaped,
  )
}
