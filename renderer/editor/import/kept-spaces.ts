/**
 * The HTML of spaces that the parser would reduce to one. They separate text such as the names and speeches of a play.
 */
export const keptSpaces = (spaces: string) => `<span style="white-space: pre">${spaces}</span>`
