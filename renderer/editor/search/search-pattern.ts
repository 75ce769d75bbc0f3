import { SOFT_HYPHEN, stripSoftHyphens } from '@shared/typography/soft-hyphen'
import { WORD_CHARACTER } from '@shared/utils/word-character'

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

/** Turkish has two letters i: the capital of i is İ, and that of ı is I. */
const turkishCapitals: readonly (readonly [RegExp, string])[] = [
  [/[iİ]/g, '[iİ]'],
  [/[ıI]/g, '[ıI]'],
]

const LETTER = `(?:_|${WORD_CHARACTER})`
/** Words may hold places where their line can break. */
const BREAK = `${SOFT_HYPHEN}?`

/** The regular expression for a term; undefined for an empty one. */
export function searchPattern({
  searchTerm,
  caseSensitive,
  wholeWord,
}: SearchSettings): ((text: string) => TextMatch[]) | null {
  const term = stripSoftHyphens(searchTerm)
  if (term === '') return null
  const [before, after] = wholeWord ? [`(?<!${LETTER}${BREAK})`, `(?!${BREAK}${LETTER})`] : ['', '']
  const source = literalSource(term, caseSensitive ? alikes : [...alikes, ...turkishCapitals])
  const pattern = new RegExp(before + source + after, caseSensitive ? 'gu' : 'giu')
  // "ı" matches "I", for which the pattern also takes "i"
  const dotless = Array.from(term.matchAll(/ı/g), ({ index }) => index)
  return text =>
    Array.from(text.matchAll(pattern))
      .filter(({ 0: words }) => dotless.every(at => stripSoftHyphens(words)[at] !== 'i'))
      .map(({ index, 0: words }) => ({ from: index, to: index + words.length }))
}

function literalSource(term: string, sets: typeof alikes): string {
  const sourceOf = (letter: string) =>
    sets.reduce(
      (source, [letters, anyOfThem]) => source.replace(letters, anyOfThem),
      letter.replace(/[\\^$.*+?()[\]{}|/]/, '\\$&'),
    )
  return Array.from(term, sourceOf).join(BREAK)
}

const QUOTES = /['’‘"“”„]/g
const quotesIn = (text: string) => text.match(QUOTES)?.join('') ?? ''

/** The name of a mention belongs to its concept. */
export const holdsMention = ({ words }: { readonly words: string }) => words.includes('\ufffc')

/**
 * What a match becomes; null if it stays. Quotation marks that the replacement has, too, keep their shape, since typed
 * ones are straight. A mark alone is replaced only where it is the one that was typed: as “ for ", ” would also be “.
 */
export function replacementFor(
  match: { readonly words: string },
  { searchTerm, replaceTerm }: SearchSettings,
): string | null {
  if (holdsMention(match)) return null
  const [own, typed, wanted] = [match.words, searchTerm, replaceTerm].map(quotesIn)
  if (typed === wanted) {
    let next = 0
    return replaceTerm.replace(QUOTES, () => own![next++]!)
  }
  const isMeant = own === typed || wanted === '' || /[\p{L}\p{N}]/u.test(searchTerm)
  return isMeant ? replaceTerm : null
}
