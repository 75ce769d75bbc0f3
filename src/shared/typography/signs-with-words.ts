/**
 * French sets signs apart from their words, and « from what it opens. German opens with », right before a letter,
 * and has a space before "…" where words are left out. A line that begins with a dash looks like a new speech.
 */
const SPACE_WITHIN = / (?=[;:!?]|[—–-](?![^\s,.;:])|[»….](?![\p{L}\p{N}]))|(?<=(?<!\S)«) /gu

/** Polish, Czech and Russian end no line with a word of one letter. Elsewhere, "a", "i" and "o" may be the last. */
const SLAVIC = /[ąćęłńśźżčďěňřšťůž\p{Script=Cyrillic}]|(?<!\S)[ksvwz] /iu
const SPACE_BEHIND_LETTER = /(?<=(?<![\p{L}\p{M}\p{N}'’.-])\p{L}) /gu

/** Writers type plain spaces there, at which a line could end. */
export function keepSignsWithWords(text: string): string {
  const kept = text.replace(SPACE_WITHIN, '\u00a0')
  return SLAVIC.test(text) ? kept.replace(SPACE_BEHIND_LETTER, '\u00a0') : kept
}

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
