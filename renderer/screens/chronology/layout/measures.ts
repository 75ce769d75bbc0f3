/** The chronology's sizes in px. */

/** Between two era rows. */
export const ROW_GAP = 24
/** Before the first era row and after the last, so that a card at either end fits. */
export const SIDE_MARGIN = 80
export const CARD_HEIGHT = 28
export const CARD_LANE_STEP = 40
export const DOT_WIDTH = 20
export const DOT_HEIGHT = 10
export const DOT_LANE_STEP = 14
