/**
 * French sets signs apart from their words, and « from what it opens. German opens with », right before a letter,
 * and has a space before "…" where words are left out. A line that begins with a dash looks like a new speech.
 */
const SPACE_WITHIN = / (?=[;:!?]|[—–-](?![^\s,.;:])|[»….](?![\p{L}\p{N}]))|(?<=(?<!\S)«) /gu

/** No Polish, Czech or Russian line ends with a word of one letter. "a" and "I" are English, too, and may. */
const SPACE_BEHIND_LETTER =
  /(?<=(?<![\p{L}\p{M}\p{N}'’.-])(?:[ikosuvwzKOSUVWZ]|\p{Script=Cyrillic})) /gu

/** Writers type plain spaces there, at which a line could end. */
export const keepSignsWithWords = (text: string) =>
  text.replace(SPACE_WITHIN, '\u00a0').replace(SPACE_BEHIND_LETTER, '\u00a0')

export const WORD_JOINER = '\u2060'

/** Before a dash that follows a word, inside one that is typed as hyphens, and behind one that opens, as in " —dijo". */
const WITHIN_DASHED = /(?<=\S)(?=—)|(?<=-)(?=-)|(?<=(?<!\S)[—–-]+)(?=\S)/g

/** Lines could also end between a dash and the word that it touches, which may be in the text before. */
export function joinDashes(text: string, textBefore = ''): string {
  const before = textBefore.slice(-2)
  if (!/[—–-]/.test(before + text)) return text
  return (before + text)
    .replace(WITHIN_DASHED, (_, at) => (at < before.length ? '' : WORD_JOINER))
    .slice(before.length)
}
