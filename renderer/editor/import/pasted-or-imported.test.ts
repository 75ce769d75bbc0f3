// @vitest-environment happy-dom
import { parseRichContent } from '@shared/content/schema/rich-content-schema'
import { expect, it } from 'vitest'
import { openEditor } from '../testing/open-editor'
import { htmlToDocument } from './html-to-document'

const pageOf = (lines: string) =>
  lines
    .split('|')
    .map(line => (line.startsWith('<') ? line : `<p>${line}</p>`))
    .join('')

/** With a space above it, if it begins with a "+". */
const sceneOf = (lines: string) =>
  lines.replace(/[^|]+/g, line =>
    line.startsWith('+') ? `<p style="margin: 12pt 0 0">${line.slice(1)}</p>` : line,
  )

it.each([
  ['a blank line between scenes', 'a|b|c||d|e', 'a|b|c||d|e'],
  ['no blank lines that only make space, but longer ones', 'a||b||c|||d', 'a|b|c||d'],
  ['one blank line for several', 'a|b|c|&nbsp;||<p><br><br><br></p>|d|e', 'a|b|c||d|e'],
  ['no blank line beside a heading', 'a|b||<h1>One</h1>||c|d', 'a|b|One|c|d'],
  ['no heading without words', 'a|b|<h1>&nbsp;</h1>|c|d', 'a|b||c|d'],
  ['blank lines that hold a space as others', 'a|&nbsp;|b|<p><i> </i></p>|c||&nbsp;|d', 'a|b|c||d'],
  ['the blank line between two stanzas', 'a||b||c|d||e|f||g', 'a|b|c|d||e|f|g'],
  [
    'a blank line behind a table, but not the one that Word needs there',
    '<table><tr><td>a</table>||b|<table><tr><td>c</table>|||d',
    'a|b|c||d',
  ],
  [
    'the space that alone parts scenes, but not that around an ornament',
    sceneOf('a|b|+c|+d|e|+*|+f|g|h'),
    'a|b||c||d|e|*|f|g|h',
  ],
  [
    'no space that all paragraphs of a passage have',
    sceneOf('a|b|+c|+d|+e|+f|g|h|i|j'),
    'a|b||c|d|e|f|g|h|i|j',
  ],
  ['no space that a paragraph has on both sides', 'a|<p style="margin: 14pt 0">b</p>|c', 'a|b|c'],
  [
    'scene breaks and ornaments of our own Word files',
    `a|b|<p><img name="Larkspine ornament fig-2 3" src="a"></p>|${'─'.repeat(50)}|c`,
    'a|b|||c',
  ],
  ['paragraphs that only line breaks part', 'a<br><br>b<br>c<br><br><br>d', 'a|b\nc||d'],
  ['the caption of a table', '<table><caption>Tides</caption><tr><td>a</table>|b', 'Tides|a|b'],
])('reads %s, whether it comes in a file or is pasted', (_, page, lines) => {
  const editor = openEditor([''])
  editor.view.pasteHTML(pageOf(page))
  for (const { children } of [editor.state.doc, parseRichContent(htmlToDocument(pageOf(page)))]) {
    const words = children.map(block => block.textBetween(0, block.content.size, '', '\n'))
    expect(words.join('|')).toBe(lines)
  }
})

it('begins the lines of a stanza below each other, whether it comes in a file or is pasted', () => {
  const page = '<p>He sang.</p><p>Yo-ho-ho,<br>and a bottle.</p>'
  const editor = openEditor([''])
  editor.view.pasteHTML(page)
  for (const { children } of [editor.state.doc, parseRichContent(htmlToDocument(page))])
    expect(children.map(({ attrs }) => attrs.firstLineIndent)).toEqual([null, 'flush'])
})
