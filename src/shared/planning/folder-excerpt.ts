import { collapseWhitespace } from '../content/collapse-whitespace'
import { cutText } from '../utils/cut-text'

const EXCERPT_LENGTH = 420

/** The opening words of what lies in a folder. What lies beyond the length is never looked at: a book has thousands of segments. */
export function excerptOfFolder(children: readonly { readonly excerpt: string }[]): string {
  let opening = ''
  for (const { excerpt } of children) {
    if (opening.length >= EXCERPT_LENGTH) break
    opening = collapseWhitespace(`${opening} ${excerpt}`)
  }
  return cutText(opening, EXCERPT_LENGTH)
}
