/** French sets signs apart from their words, and « from what it opens. German opens with », right before a letter. */
const SPACE_WITHIN = / (?=[;:!?]|»(?![\p{L}\p{N}]))|(?<=(?<!\S)«) /gu

/** Writers type plain spaces there, at which a line could end. */
export const keepSignsWithWords = (text: string) => text.replace(SPACE_WITHIN, '\u00a0')
