/** In letters. Longer lines are text, however they are set. */
export const LONGEST_TITLE = 100
