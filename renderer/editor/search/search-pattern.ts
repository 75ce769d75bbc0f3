export type SearchSettings = {
  readonly searchTerm: string
  readonly replaceTerm: string
  readonly caseSensitive: boolean
  readonly wholeWord: boolean
}

type TextMatch = { readonly from: number; readonly to: number }

/** Characters that match each other: writers type straight quotes and plain spaces, and books have finer ones. */
const alikes: readonly (readonly [RegExp, string])[] = [
  [/['’‘]/g, "['’‘]"],
  [/["“”„]/g, '["“”„]'],
  // French has a narrow or a non-breaking space before "!" and within « »
  [/[ \u00A0\u202F]/g, '[ \\u00A0\\u202F]'],
]

const LETTER = '[\\p{L}\\p{M}\\p{N}_]'

/** The regular expression for a term; undefined for an empty one. */
export function searchPattern({
  searchTerm,
  caseSensitive,
  wholeWord,
}: SearchSettings): ((text: string) => TextMatch[]) | null {
  if (searchTerm === '') return null
  const [before, after] = wholeWord ? [`(?<!${LETTER})`, `(?!${LETTER})`] : ['', '']
  const source = before + literalSource(searchTerm) + after
  const pattern = new RegExp(source, caseSensitive ? 'gu' : 'giu')
  return text =>
    Array.from(text.matchAll(pattern), ({ index, 0: words }) => ({
      from: index,
      to: index + words.length,
    }))
}

function literalSource(term: string): string {
  const escaped = term.replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&')
  return alikes.reduce(
    (source, [letters, anyOfThem]) => source.replace(letters, anyOfThem),
    escaped,
  )
}
