/*
 * Turns Markdown into an editor document by way of HTML, which Marked writes and `htmlToDocument`
 * reads.
 */
import type { RichContentNode } from '@shared/content/rich-content'
import { Marked, type Tokens } from 'marked'
import { htmlToDocument } from './html-to-document'

/** Lists with boxes are written as the editor reads them; all else is plain HTML. */
const markdown = new Marked({
  gfm: true,
  renderer: {
    list(list: Tokens.List) {
      // False leaves the list to Marked's own renderer, as when one item of three has no box.
      // `every` also holds for no items, hence the length check.
      if (list.items.length === 0 || !list.items.every(({ task }) => task)) return false
      const items = list.items.map(({ checked, tokens }) => {
        // `data-checked` already carries the state of the box.
        const words = this.parser.parse(tokens.filter(({ type }) => type !== 'checkbox'))
        return `<li data-type="taskItem" data-checked="${checked === true}">${words}</li>`
      })
      return `<ul data-type="taskList">${items.join('')}</ul>`
    },
  },
})

export function markdownToDocument(text: string): RichContentNode {
  return htmlToDocument(markdown.parse(text, { async: false }))
}
