import { shownMentionLabel } from '@pages/editor/mentions/mention-displays'
import { matchSequences } from '@shared/branch-merge/match-sequences'
import type { RichContentAttributes, RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import { type Attrs, Fragment, type Node } from '@tiptap/pm/model'
import type { SourceFormat } from './file-to-document'
import type { Blocks } from './place-notes'

/** Marks that come back from no file: where a note hangs, who speaks, fonts and colours. */
const OWN_MARKS = ['noteAnchor', 'dialogueSpeaker', 'textStyle']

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
const HELD = { markdown: MARKDOWN, docx: [...MARKDOWN, 'textAlign', 'dropCapLines', 'color'] }

/** What the writer chose for a whole paragraph, and no file brings. */
const LOOK = [
  'fontFamily',
  'fontSize',
  'lineHeight',
  'paragraphDensity',
  'letterSpacing',
  'firstLineIndent',
]

/**
 * A text that comes back from an editor is mostly as it was. Blocks that the file left alone are taken
 * from the text that is open, with their mentions, notes and speakers. All others look like those that
 * stood in their place. Those that were rewritten also keep their ids: the history then marks the changed
 * words, and not the whole paragraph.
 */
export function keepUnchanged(editor: Editor, imported: Blocks, format: SourceFormat): Blocks {
  const { doc, schema } = editor.state
  const keyOf = (block: Node) => JSON.stringify(asInFile(editor, block), HELD[format])
  const blocks = doc.children.slice(1)
  const keys = imported.map(block => keyOf(schema.nodeFromJSON(block)))
  const { matches = [] } = matchSequences(blocks.map(keyOf), keys) ?? {}
  const kept = [...imported]
  let [before, after] = [0, 0]
  for (const [nextBefore, nextAfter] of [...matches, [blocks.length, imported.length] as const]) {
    const isRewritten = nextBefore - before === nextAfter - after
    for (; after < nextAfter; after += 1, before += 1) {
      // one that was added looks like the one before it
      const place = blocks[Math.max(0, Math.min(before, nextBefore - 1))]
      const block = inLookOf(place, imported[after]!)
      kept[after] = isRewritten ? withId(block, place!.attrs.blockId) : block
    }
    if (nextAfter < imported.length) kept[nextAfter] = blocks[nextBefore]!.toJSON()
    ;[before, after] = [nextBefore + 1, nextAfter + 1]
  }
  return kept
}

const withId = (block: RichContentNode, blockId: unknown): RichContentNode =>
  blockId ? { ...block, attrs: { ...block.attrs, blockId } } : block

function inLookOf(place: Node | null | undefined, block: RichContentNode): RichContentNode {
  if (place?.type.name !== block.type) return block
  if (place.isTextblock) return { ...block, attrs: { ...lookOf(place), ...chosen(block.attrs) } }
  const placeOf = (at: number) => place.maybeChild(Math.min(at, place.childCount - 1))
  const content = block.content?.map((child, at) => inLookOf(placeOf(at), child))
  return content ? { ...block, content } : block
}

function lookOf({ attrs, children }: Node): RichContentAttributes {
  const words = children.filter(child => child.isText)
  const look = LOOK.map(name => {
    // pasted text has its font on the words alone
    const [shared, ...others] = new Set(words.map(word => styleOf(word)?.[name] ?? attrs[name]))
    return [name, (others.length === 0 && shared) || attrs[name]]
  })
  return chosen({
    ...Object.fromEntries(look),
    textAlign: isAtSide(attrs) ? null : attrs.textAlign,
  })
}

const styleOf = ({ marks }: Node) => marks.find(({ type }) => type.name === 'textStyle')?.attrs

const chosen = (attrs: RichContentAttributes = {}) =>
  Object.fromEntries(Object.entries(attrs).filter(([, value]) => value != null))

const isAtSide = ({ textAlign }: Attrs) => ['center', 'right'].includes(textAlign)

/** A block as it is once it has been exported and read again. */
function asInFile(editor: Editor, node: Node): Node {
  const { type, attrs, children } = node
  const marks = node.marks.filter(mark => !OWN_MARKS.includes(mark.type.name))
  if (type.name === 'entityMention')
    return type.schema.text(shownMentionLabel(editor, attrs), marks)
  if (node.isText) return node.mark(marks)
  const content = Fragment.fromArray(children.map(child => asInFile(editor, child)))
  return type.create(isAtSide(attrs) ? attrs : { ...attrs, textAlign: null }, content, marks)
}
