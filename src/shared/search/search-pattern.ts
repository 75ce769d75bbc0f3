import { SOFT_HYPHEN, stripSoftHyphens } from '../typography/soft-hyphen'
import { WORD_CHARACTER } from '../utils/word-character'

export type SearchSettings = {
  readonly searchTerm: string
  readonly replaceTerm: string
  readonly caseSensitive: boolean
  readonly wholeWord: boolean
}

type TextMatch = { readonly from: number; readonly to: number }

/** Characters that match each other: writers type straight quotes and plain spaces, and books have finer ones. */
const alikes: readonly (readonly [RegExp, string])[] = [
  [/['’‘ʼ]/g, "['’‘ʼ]"],
  [/["“”„]/g, '["“”„]'],
  // French has a narrow or a non-breaking space before "!" and within « »
  [/[ \u00A0\u202F]/g, '[ \\u00A0\\u202F]'],
  [/[-\u2010\u2011]/g, '[-\\u2010\\u2011]'],
]

/** Turkish has two letters i: the capital of i is İ, and that of ı is I. */
const turkishCapitals: readonly (readonly [RegExp, string])[] = [
  [/[iİ]/g, '[iİ]'],
  [/[ıI]/g, '[ıI]'],
]

const LETTER = `(?:_|${WORD_CHARACTER})`
/**
 * What is copied from a PDF may have an accent as a character of its own: "o" doesn't match its "ö", nor "か" its "が".
 * The tones of Thai always are such characters.
 */
const NO_ACCENT = '(?![\\u0300-\\u036f\\u0e48-\\u0e4b\\u3099\\u309a])'

/** Without soft hyphens, and with one character for each letter. */
const plain = (words: string) => stripSoftHyphens(words).normalize()

/** Finds a term in a text; null for an empty one. */
export function searchPattern({
  searchTerm,
  caseSensitive,
  wholeWord,
}: SearchSettings): ((text: string) => TextMatch[]) | null {
  const term = plain(searchTerm)
  if (term === '') return null
  const [before, after] = wholeWord ? [`(?<!${LETTER})`, `(?!${LETTER})`] : ['', NO_ACCENT]
  const source = sourceOfWords(term, caseSensitive ? alikes : [...alikes, ...turkishCapitals])
  const pattern = new RegExp(before + source + after, caseSensitive ? 'gu' : 'giu')
  // "ı" matches "I", for which the pattern also takes "i"
  const dotless = Array.from(term.matchAll(/ı/g), ({ index }) => index)
  return text =>
    Array.from(text.matchAll(pattern))
      .filter(({ 0: words }) => dotless.every(at => plain(words)[at] !== 'i'))
      .map(({ index, 0: words }) => ({ from: index, to: index + words.length }))
}

/** The source of a pattern for these words, in whichever of their forms a text has them. */
export function sourceOfWords(words: string, sets = alikes): string {
  const sourceOf = (letter: string) => {
    const source = sets.reduce(
      (source, [letters, anyOfThem]) => source.replace(letters, anyOfThem),
      letter.replace(/[\\^$.*+?()[\]{}|/]/, '\\$&'),
    )
    const inParts = letter.normalize('NFD')
    return inParts === letter ? source : `(?:${source}|${inParts})`
  }
  return Array.from(plain(words), sourceOf).join(`${SOFT_HYPHEN}?`)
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
