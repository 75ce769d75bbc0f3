/** Hunspell takes no longer ones. */
export const MAX_SPELLED_WORD_LENGTH = 100

export type SpelledWord = { readonly word: string; readonly offset: number }

const ADDRESS = /\b(?:https?:\/\/|www\.)\S+|[\w.+-]{1,64}@[\w-]+\.[\w.-]+/g
/** With its soft hyphens, and the apostrophe of "goin’", which may also end a quotation. */
const WORD = /[\p{L}\p{M}\p{N}_\xad]+(?:['’ʼ][\p{L}\p{M}\p{N}_\xad]+)*(?:(?<=\p{L}in)['’])?/gu
/** All our dictionaries are of Latin script; a word with a digit is a code or an ordinal. */
const CHECKABLE = /^(?![IVXLCDM]+$)[\p{Script=Latin}\p{M}\xad'’ʼ]{2,}$/u

/** The words of a text that a speller can judge. Each side of a hyphen is a word of its own. */
export function spelledWords(text: string): SpelledWord[] {
  const prose = text.replace(ADDRESS, address => ' '.repeat(address.length))
  return [...prose.matchAll(WORD)]
    .filter(([word]) => word.length <= MAX_SPELLED_WORD_LENGTH && CHECKABLE.test(word))
    .map(match => ({ word: match[0], offset: match.index }))
}
