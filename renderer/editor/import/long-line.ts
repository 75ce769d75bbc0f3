import { UNSPACED_LETTER } from '@shared/utils/unspaced-letter'

const LONGEST = 100
const UNSPACED_LETTERS = new RegExp(UNSPACED_LETTER, 'gu')

/**
 * Whether a line is running text, and no title, verse, code or hard-wrapped line. One Chinese letter says as much as
 * three Latin ones.
 */
export const isLong = (line: string) => line.replace(UNSPACED_LETTERS, '...').length > LONGEST
