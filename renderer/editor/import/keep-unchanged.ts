import { shownMentionLabel } from '@pages/editor/mentions/mention-displays'
import { matchSequences } from '@shared/branch-merge/match-sequences'
import type { Editor } from '@tiptap/core'
import { Fragment, type Node } from '@tiptap/pm/model'
import type { SourceFormat } from './file-to-document'
import { inLookOf, isAtSide } from './in-look-of'
import { keepTied, type LabelOf, OWN_MARKS } from './keep-tied'
import type { Blocks } from './place-notes'

/** What comes back from a file. All else, such as the space between lines, is the writer's own. */
const MARKDOWN = [
  'type',
  'text',
  'content',
  'marks',
  'attrs',
  'level',
  'start',
  'checked',
  'src',
  'href',
]
const HELD = { markdown: MARKDOWN, docx: [...MARKDOWN, 'textAlign', 'color'] }

/**
 * A text that comes back from an editor is mostly as it was. Blocks that the file left alone are taken
 * from the text that is open. All others look like those that stood in their place, and keep mentions,
 * notes and speakers on the words that are left. Those that were rewritten also keep their ids: the
 * history then marks the changed words, and not the whole paragraph.
 */
export function keepUnchanged(editor: Editor, imported: Blocks, format: SourceFormat): Blocks {
  const { doc, schema } = editor.state
  const labelOf = ({ attrs }: Node) => shownMentionLabel(editor, attrs)
  const isHeld = (key: string) => /^\d*$/.test(key) || HELD[format].includes(key)
  // without a colour, highlighted words may have none or an empty one
  const keyOf = (block: Node) =>
    JSON.stringify(asInFile(block, labelOf), (key, value) => (isHeld(key) && value) || undefined)
  const blocks = doc.children.slice(1)
  const returned = imported.map(block => schema.nodeFromJSON(block))
  const { matches = [] } = matchSequences(blocks.map(keyOf), returned.map(keyOf)) ?? {}
  const kept: Node[] = []
  let [before, after] = [0, 0]
  for (const [nextBefore, nextAfter] of [...matches, [blocks.length, imported.length] as const]) {
    const isRewritten = nextBefore - before === nextAfter - after
    const rewritten = returned.slice(after, nextAfter).map((block, at) => {
      // one that was added looks like the one before it
      const place = blocks[Math.max(0, Math.min(before + at, nextBefore - 1))]
      const alike = inLookOf(place, block)
      return isRewritten ? withId(alike, place!.attrs.blockId) : alike
    })
    const [older, newer] = [blocks.slice(before, nextBefore), rewritten].map(each =>
      doc.copy(Fragment.fromArray(each)),
    )
    kept.push(...keepTied(older!, newer!, labelOf).children)
    if (nextAfter < imported.length) kept.push(blocks[nextBefore]!)
    ;[before, after] = [nextBefore + 1, nextAfter + 1]
  }
  return kept.map(block => block.toJSON())
}

const withId = (block: Node, blockId: unknown): Node =>
  blockId ? block.type.create({ ...block.attrs, blockId }, block.content) : block

/** A block as it is once it has been exported and read again. */
function asInFile(node: Node, labelOf: LabelOf): Node {
  const { type, attrs, children } = node
  const marks = node.marks.filter(mark => !OWN_MARKS.includes(mark.type.name))
  if (type.name === 'entityMention') return type.schema.text(labelOf(node), marks)
  if (node.isText) return node.mark(marks)
  const content = Fragment.fromArray(children.map(child => asInFile(child, labelOf)))
  const block = type.create(isAtSide(node) ? attrs : { ...attrs, textAlign: null }, content, marks)
  return block.isTextblock ? withoutOuterBlanks(block) : block
}

/** Many a paragraph ends with a space, and no file brings it back. */
function withoutOuterBlanks(block: Node): Node {
  const text = block.textBetween(0, block.content.size, '', '\ufffc')
  return block.cut(text.length - text.trimStart().length, text.trimEnd().length)
}
