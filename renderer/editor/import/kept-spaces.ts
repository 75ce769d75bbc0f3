/**
 * Replaces spaces in HTML that the parser would reduce to one. They separate text such as the names and speeches of a
 * play.
 */
export const KEPT_SPACES = '<span style="white-space: pre">$&</span>'
