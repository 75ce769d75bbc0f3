import { Extension } from '@tiptap/core'
import { isHistoryTransaction } from '@tiptap/pm/history'
import { Mark, type Node } from '@tiptap/pm/model'
import { type EditorState, Plugin, PluginKey, type Transaction } from '@tiptap/pm/state'
import { changedRanges } from '../extensions/blocks/changed-ranges'
import { isProgramEdit } from '../extensions/program-edit'

const ENTITY_PATH = /^\/(concept|segment|folder|note)s\/\d+$/

/** Numbers the links to entities by the first appearance of each target, and flags links to the web. */
export const LinkNumbers = Extension.create({
  name: 'entityLinkReferenceNumbers',
  addProseMirrorPlugins: () => [
    new Plugin({
      key: new PluginKey('entityLinkReferenceNumbers'),
      appendTransaction: (transactions, _, state) =>
        transactions.some(changesLinks) ? renumber(state) : null,
    }),
  ],
})

/** The links are numbered again only after such a change: that walks the whole document. */
function changesLinks(tr: Transaction): boolean {
  if (!tr.docChanged || isProgramEdit(tr) || isHistoryTransaction(tr)) return false
  if (tr.getMeta('composition')) return false
  const back = tr.mapping.invert()
  return changedRanges(tr).some(
    ({ from, to }) =>
      !Mark.sameSet(
        linksAround(tr.doc, from, to),
        linksAround(tr.before, back.map(from, -1), back.map(to, 1)),
      ),
  )
}

/** The links in a range, in order, and those that touch it: typing inside a link changes none. */
function linksAround(doc: Node, from: number, to: number): Mark[] {
  const links: Mark[] = []
  doc.nodesBetween(Math.max(0, from - 1), Math.min(doc.content.size, to + 1), ({ marks }) => {
    const link = marks.find(({ type }) => type.name === 'link')
    if (link && !links.at(-1)?.eq(link)) links.push(link)
  })
  return links
}

function renumber({ doc, schema, tr, storedMarks }: EditorState): Transaction | null {
  const numbers = new Map<string, string>()
  doc.descendants(({ marks, isText, nodeSize }, position) => {
    const link = isText && schema.marks.link!.isInSet(marks)
    if (!link) return
    const wanted = link.type.create({ ...link.attrs, ...derivedAttributes(link, numbers) })
    if (!wanted.eq(link)) tr.addMark(position, position + nodeSize, wanted)
  })
  return tr.docChanged ? tr.setStoredMarks(storedMarks) : null
}

function derivedAttributes({ attrs: { href } }: Mark, numbers: Map<string, string>) {
  if (!ENTITY_PATH.test(href)) return /^https?:\/\//i.test(href) && { 'data-external-link': 'true' }
  if (!numbers.has(href)) numbers.set(href, String(numbers.size + 1))
  return { 'data-ref-number': numbers.get(href) }
}
