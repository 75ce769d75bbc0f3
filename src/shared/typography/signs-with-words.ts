import { languageRow } from '../languages/language-table'

/**
 * French sets signs apart from their words, and « from what it opens. German opens with », right before a letter,
 * and has a space before "…" where words are left out. A line that begins with a dash looks like a new speech.
 */
const SPACE_WITHIN = / (?=[;:!?]|[—–-](?![^\s,.;:])|[»….](?![\p{L}\p{N}]))|(?<=(?<!\S)«) /gu
const SPACE_BEHIND_LETTER = /(?<=(?<![\p{L}\p{M}\p{N}'’.-])\p{L}) /gu

/** Before a dash that follows a word, inside one that is typed as hyphens, and behind one that opens, as in " —dijo". */
const WITHIN_DASHED = /(?<=\S)(?=—)|(?<=-)(?=-)|(?<=\s[—–-]+)(?=\S)/g

export const WORD_JOINER = '\u2060'

/**
 * Marks where no line may end: by a non-breaking space, or a word joiner where there is none. A dash may touch a word
 * in the text before.
 */
export function keepSignsWithWords(text: string, language: string, textBefore = ''): string {
  const spaced = text.replace(SPACE_WITHIN, '\u00a0')
  const kept = languageRow(language)?.joinsLetters
    ? spaced.replace(SPACE_BEHIND_LETTER, '\u00a0')
    : spaced
  const before = textBefore.slice(-2)
  if (!/[—–-]/.test(before + kept)) return kept
  return (before + kept)
    .replace(WITHIN_DASHED, (_, at) => (at < before.length ? '' : WORD_JOINER))
    .slice(before.length)
}
