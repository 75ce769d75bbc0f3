/** One line of a text: every run of white space becomes one blank. */
export function collapseWhitespace(text: string): string {
  return text.replace(/\s+/g, ' ').trim()
}
