const BLANK_LINE = '<p></p>'
/** Line breaks and bookmarks alone. */
const WITHOUT_WORDS = /<p(?: align="\w+")?>(?:<br \/>|<a id="[^"]*"><\/a>)+<\/p>/g
const BLANK_LINES = /(?:<p(?: align="\w+")?><\/p>)+/g
/** Or beside a drawn line, or where the text begins or ends. */
const BESIDE_HEADING =
  /(?<=^|<\/h\d>\n?|<hr>\n?)<p><\/p>|<p><\/p>(?=<h[\dr]>|<p>\[\^|<ol><li id="(?:foot|end)note-|$)/g
const EMPTY_HEADING = /<(h\d)><\/\1>/g

/**
 * A blank line parts scenes. Those around headings are only space, and so are single ones in a file that
 * has them between its paragraphs, and the first one behind a table, which Word needs there.
 */
export function keepSceneBreaks(source: string): string {
  const html = source.replace(WITHOUT_WORDS, lines => BLANK_LINE.repeat(lines.split('<br').length))
  const blankCount = html.match(BLANK_LINES)?.length ?? 0
  const paragraphCount = html.split('</p>').length - 1
  const spaceCount = blankCount > paragraphCount / 3 ? 1 : 0
  return html
    .replace(EMPTY_HEADING, '')
    .replace(BLANK_LINES, (lines, at: number, text: string) => {
      const count = lines.split('</p>').length - 1 - (text.endsWith('</table>', at) ? 1 : 0)
      return count > spaceCount ? BLANK_LINE : ''
    })
    .replace(BESIDE_HEADING, '')
}
