import { SOFT_HYPHEN } from '../typography/soft-hyphen'
import { UNSPACED_LETTER } from './unspaced-letter'

/**
 * The source of a character that makes what stands beside it a part of a longer word. In Chinese any letter may begin
 * a word; Japanese has katakana for foreign names, which end where it ends.
 */
export const WORD_CHARACTER = `(?:[\\p{M}\\p{sc=Katakana}ー${SOFT_HYPHEN}]|(?!${UNSPACED_LETTER.source})[\\p{L}\\p{N}])`
