import type { Node } from '@tiptap/pm/model'

const BLANK_LINE = '<p></p>'
/** Lines that hold nothing, or only blanks, line breaks, bookmarks and formatting. */
const WITHOUT_WORDS =
  /<(p|h\d)(?: align="\w+")?>(?:\s|&nbsp;|<(?!img|\/?(?:p|h\d)\b)[^>]*>)*<\/\1>/gi
const BLANK_LINES = /(?:<p><\/p>)+/g
const LINE = String.raw`<p\b[^>]*>(?!</p>)(?:(?!</p>)[^])*</p>\n?`
/** Between lines that stand right below each other, as in verse, a blank line is no spacing. */
const BETWEEN_LINES = new RegExp(String.raw`(?<=(?:${LINE}){2})<p></p>\n?(?=(?:${LINE}){2})`, 'g')
/** Empty paragraphs next to headings, rules, ornaments and notes, and at the start and end of the text. */
const BESIDE_HEADING =
  /(?<=^|<\/h\d>\n?|<hr>\n?|<\/div>)<p><\/p>|<p><\/p>(?=<h[\dr]>|<div |<p>\[\^|<ol><li id="(?:foot|end)note-|$)/g

const isSpaced = (blankCount: number, paragraphCount: number) => blankCount > paragraphCount / 3

/** Whether the writer leaves a blank line between paragraphs, and not only between scenes. */
export function hasSpacedParagraphs({ children }: Pick<Node, 'children'>): boolean {
  const isWritten = ({ childCount }: Node) => childCount > 0
  const paragraphs = children.filter(({ type }) => type.name === 'paragraph')
  const upToLast = paragraphs.slice(0, paragraphs.findLastIndex(isWritten) + 1)
  return isSpaced(upToLast.length - upToLast.filter(isWritten).length, upToLast.length)
}

/**
 * A blank line separates scenes. These are only spacing, and are removed: blank lines around headings, the first one
 * after a table, which Word requires, and single ones in a file that has them between its paragraphs, unless the
 * writer wants them there.
 */
export function keepSceneBreaks(source: string, isSpacingKept = false): string {
  const html = source.replace(WITHOUT_WORDS, lines => BLANK_LINE.repeat(lines.split('<br').length))
  const blankCount = html.match(BLANK_LINES)?.length ?? 0
  const paragraphCount = html.split('</p>').length - 1
  const spaceCount = isSpaced(blankCount, paragraphCount) ? 1 : 0
  return html
    .replace(BETWEEN_LINES, isSpacingKept ? '$&' : BLANK_LINE.repeat(2))
    .replace(BLANK_LINES, (lines, at: number, text: string) => {
      const count = lines.split('</p>').length - 1 - (text.endsWith('</table>', at) ? 1 : 0)
      if (isSpacingKept) return BLANK_LINE.repeat(count)
      return count > spaceCount ? BLANK_LINE : ''
    })
    .replace(BESIDE_HEADING, '')
}
