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

/** What can take longer than a lifetime on one line: repeated groups that repeat or choose inside. */
const ENDLESS_PATTERN = /\([^)]*[*+{|][^)]*\)\s*[*+{]|\\\d/

/** The pattern that finds a term; none for an empty one, or for an expression that cannot be used. */
export function searchPattern({
  searchTerm,
  caseSensitive,
  useRegex,
  wholeWord,
}: SearchSettings): RegExp | null {
  if (searchTerm === '' || (useRegex && ENDLESS_PATTERN.test(searchTerm))) return null
  const source = useRegex ? `(?:${searchTerm})` : literalSource(searchTerm)
  const letter = '[\\p{L}\\p{M}\\p{N}_]'
  const bounded = wholeWord ? `(?<!${letter})${source}(?!${letter})` : source
  try {
    return new RegExp(bounded, caseSensitive ? 'gu' : 'giu')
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
