/** A letter of a script that has no spaces between words, or the Japanese sign for a long vowel. */
export const UNSPACED_LETTER =
  /[ー\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}\p{sc=Thai}\p{sc=Lao}\p{sc=Khmer}\p{sc=Myanmar}]/u
