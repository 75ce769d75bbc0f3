/** A letter of a script that has no spaces between words, or the Japanese sign for a long vowel. */
export const UNSPACED_LETTER =
  /[ー\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}\p{sc=Thai}\p{sc=Lao}\p{sc=Khmer}\p{sc=Myanmar}]/u

/**
 * A letter of a script that joins words to others: "in", "and" and "the" in Hebrew and Arabic, a surname and its name in
 * Korean.
 */
export const JOINED_LETTER = /[\p{sc=Hebrew}\p{sc=Arabic}\p{sc=Hangul}]/u
