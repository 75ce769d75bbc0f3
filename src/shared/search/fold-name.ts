import { stripSoftHyphens } from '../typography/soft-hyphen'

/**
 * Letters that Unicode doesn't take apart into a plain letter and a mark, the Greek s at the end of a word, and the marks
 * of printed books that a keyboard has only straight.
 */
const PLAIN_LETTERS: Readonly<Record<string, string>> = {
  æ: 'ae',
  ð: 'd',
  đ: 'd',
  ħ: 'h',
  ı: 'i',
  ł: 'l',
  ø: 'o',
  œ: 'oe',
  ß: 'ss',
  þ: 'th',
  ς: 'σ',
  '‘': "'",
  '’': "'",
  ʼ: "'",
  '“': '"',
  '”': '"',
  '„': '"',
  '‐': '-',
}
const SPECIAL_LETTER = new RegExp(`[${Object.keys(PLAIN_LETTERS).join('')}]`, 'g')
/** Hebrew points and Arabic vowels, which few write in full, and the stroke that makes an Arabic word longer. */
export const VOWEL_MARKS = String.raw`\u0591-\u05bd\u05bf\u05c1-\u05c7\u0640\u064b-\u065f\u0670`
// marks of other scripts are letters of their own: が is not か
const ACCENTS = new RegExp(`[\\u0300-\\u036f${VOWEL_MARKS}]`, 'g')
const ONLY_PLAIN = /^[ -~]*$/

/** A name as it is compared wherever names are searched: without capitals, accents and repeated spaces. */
export function foldName(name: string): string {
  const lower = name.toLowerCase()
  const folded = ONLY_PLAIN.test(lower)
    ? lower
    : stripSoftHyphens(lower)
        .normalize('NFKD')
        .replace(ACCENTS, '')
        .normalize('NFC')
        .replace(SPECIAL_LETTER, letter => PLAIN_LETTERS[letter]!)
  return folded.replace(/\s{2,}|[^\S ]/g, ' ').trim()
}
