import { isTableCellType, withBoundedSpans } from '@shared/content/table-spans'
import { Extension } from '@tiptap/core'
import { Fragment, type Mark, type Node, Slice } from '@tiptap/pm/model'
import { Plugin } from '@tiptap/pm/state'

/** As the browser writes them; web pages and word processors colour all their plain text so. */
const PLAIN_COLOR = /^(black|white|windowtext|#0{3}|#0{6}|#f{3}|#f{6}|rgb\((0|255), ?\2, ?\2\))$/i

/** Takes out of pasted content what would harm the document. */
export const PasteCleanup = Extension.create({
  name: 'pasteCleanup',

  addProseMirrorPlugins() {
    let isForeign = false
    return [
      new Plugin({
        props: {
          transformPastedHTML: html => {
            isForeign = !html.includes('data-pm-slice')
            return html
          },
          transformPasted: ({ content, openStart, openEnd }) => {
            const cleaned = clean(content, isForeign)
            isForeign = false
            return new Slice(cleaned, openStart, openEnd)
          },
        },
      }),
    ]
  },
})

const clean = (fragment: Fragment, isForeign: boolean): Fragment =>
  Fragment.fromArray(fragment.content.map(node => cleanNode(node, isForeign)))

function cleanNode(node: Node, isForeign: boolean): Node {
  const marks = isForeign ? node.marks.flatMap(withoutPlainColor) : node.marks
  if (node.isLeaf) return node.mark(marks)
  // `data-pm-slice` can give a cell any attributes, past the schema's rules for HTML
  const attrs = isTableCellType(node.type.name) ? withBoundedSpans(node.attrs) : node.attrs
  const content = isForeign ? withoutLastBreak(node) : node.content
  return node.type.create(attrs, clean(content, isForeign), marks)
}

/** At the end of a paragraph a web page shows no line for a break, and word processors leave them there. */
function withoutLastBreak({ content, lastChild }: Node): Fragment {
  return lastChild?.type.name === 'hardBreak' ? content.cut(0, content.size - 1) : content
}

/** Black is invisible in a dark theme and white in a light one, and typing would go on in it. */
function withoutPlainColor(mark: Mark): Mark[] {
  if (mark.type.name !== 'textStyle' || !PLAIN_COLOR.test(mark.attrs.color)) return [mark]
  const attrs = { ...mark.attrs, color: null }
  return Object.values(attrs).some(Boolean) ? [mark.type.create(attrs)] : []
}
