/** One line of a text: every run of white space becomes one space. The wide ones of Japanese are text. */
export function collapseWhitespace(text: string): string {
  return text.replace(/[^\S\u3000]+/g, ' ').trim()
}
