/**
 * French sets signs apart from their words, and « from what it opens. German opens with », right before a letter.
 * A line that begins with a dash looks like a new speech.
 */
const SPACE_WITHIN = / (?=[;:!?]|[—–-](?!\S)|»(?![\p{L}\p{N}]))|(?<=(?<!\S)«) /gu

/** Writers type plain spaces there, at which a line could end. */
export const keepSignsWithWords = (text: string) => text.replace(SPACE_WITHIN, '\u00a0')
