import { findParentNodeClosestToPos, getTextSerializersFromSchema } from '@tiptap/core'
import { Fragment, type Node, Slice } from '@tiptap/pm/model'
import { type EditorState, Selection, TextSelection, type Transaction } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'
import { completeNodes } from '../blocks/complete-nodes'
import { endOfTitle } from '../title/title-block'
import type { Drop, Paste } from './handlers'

/**
 * Blocks that are pasted into a title or a summary go below it. Otherwise they would split the title, add a whole
 * paragraph to the document's name, or split the details. A title that is selected as a whole is replaced by the
 * first of them.
 */
export const pasteIntoLine: Paste = ({ state, dispatch }, _event, slice) => {
  const { $from, $to } = state.selection
  const { type } = $from.parent
  const replacesTitle =
    type.name === 'entityHeading' &&
    (!$from.sameParent($to) || (isWholeBlockSelected(state) && !lineWithin(slice)))
  if (!type.isInGroup('unsplittable') || replacesTitle) return false
  const { tr } = state
  putIntoLine(tr, slice)
  dispatch(asPaste(tr))
  return true
}

/** The same for a drop, which would otherwise split the title, the details or the code. */
export const dropIntoLine: Drop = (view, { clientX: left, clientY: top }, slice, isMoved) => {
  const { doc, tr } = view.state
  const place = view.posAtCoords({ left, top })?.pos
  const belowTitle = endOfTitle(doc)
  const isWholeBlock = slice.openStart === 0 && slice.content.firstChild?.isBlock
  // below the title, whole blocks are dropped between others as usual
  if (place === undefined || (isWholeBlock && place >= belowTitle)) return false
  if (isMoved) draggedSelection(view).replace(tr)
  if (isWholeBlock) {
    tr.insert(belowTitle, slice.content)
    tr.setSelection(Selection.near(tr.doc.resolve(belowTitle)))
  } else {
    const $place = tr.doc.resolve(tr.mapping.map(place))
    if (!$place.parent.isTextblock) return false
    tr.setSelection(TextSelection.create(tr.doc, $place.pos))
    if (!$place.parent.type.isInGroup('unsplittable')) {
      if (!putBeforeWords(tr, slice)) return false
    } else if ($place.parent.type.spec.code && !lineWithin(slice))
      tr.insertText(view.serializeForClipboard(slice).text)
    else putIntoLine(tr, slice)
  }
  view.focus()
  view.dispatch(tr.setMeta('uiEvent', 'drop'))
  return true
}

/**
 * Words that join others in their line come without the heading, list, quotation or cell that they were copied from. At
 * the start of a line, ProseMirror would turn it into that, and a cell would split the line. Only a line that they have
 * to themselves becomes what they were.
 */
export function joinLine(slice: Slice, { selection: { $from, $to } }: EditorState): Slice {
  const joins = $from.sameParent($to) && $from.parent.content.size > $to.pos - $from.pos
  const isOfTable = Boolean(slice.content.firstChild?.type.spec.tableRole)
  const words = isOfTable ? Slice.maxOpen(slice.content) : slice
  const line = joins && words.openStart > 0 && lineWithin(words)
  return line ? new Slice(line, 0, 0) : slice
}

/**
 * Words behind the caret stay what they are, on a line of their own, when the last pasted block is of another kind.
 * ProseMirror joins them to it, and made a heading, an item or a cell of them. Of a block that was selected only up to
 * its start, as pointer selections often are, nothing but the line break is pasted.
 */
function putBeforeWords(tr: Transaction, slice: Slice): boolean {
  const { $to, empty } = tr.selection
  const { parent, parentOffset } = $to
  const { content, openStart, openEnd } = slice
  const isText = content.childCount > 1 && content.firstChild!.isTextblock
  if (isText && empty && $to.depth === 1 && isEmptyLine(parent)) {
    // the first paragraph keeps its alignment and font, as all others do
    tr.replaceSelection(new Slice(content, 0, openEnd))
    return true
  }
  const isInText = parent.isTextblock && !parent.type.isInGroup('unsplittable')
  if (!isInText || openEnd === 0 || lineWithin(slice)) return false
  const last = content.lastChild!
  const joins =
    parent.type.name === 'paragraph' &&
    findParentNodeClosestToPos($to, ({ type }) => type === last.type)
  const isOnlyBreak = last.nodeSize === 2 * openEnd
  const hasWordsBehind = parentOffset < parent.content.size
  const blocks = isOnlyBreak ? content.content.slice(0, -1) : content.content
  if (isOnlyBreak && !hasWordsBehind && !empty) {
    // the line that it replaces has its break already
    const lines = Fragment.fromArray(blocks)
    tr.replaceSelection(new Slice(lines, openStart, Slice.maxOpen(lines).openEnd))
    return true
  }
  if (joins || !(isOnlyBreak || hasWordsBehind)) return false

  if (empty && parentOffset === 0 && hasWordsBehind) {
    tr.insert($to.before(), blocks.map(completeNodes))
  } else if (content.childCount > 1) {
    const line = hasWordsBehind
      ? parent.type.create({ ...parent.attrs, blockId: null, dropCapLines: null })
      : tr.doc.type.schema.nodes.paragraph!.create()
    const [first, ...others] = blocks
    const lines = [first!, ...others.map(completeNodes), line]
    tr.replaceSelection(new Slice(Fragment.fromArray(lines), openStart, 1))
  } else return false
  return true
}

export const pasteBeforeWords: Paste = ({ state: { tr }, dispatch }, _event, slice) => {
  const isPut = putBeforeWords(tr, slice)
  if (isPut) dispatch(asPaste(tr))
  return isPut
}

const asPaste = (tr: Transaction) =>
  tr.scrollIntoView().setMeta('paste', true).setMeta('uiEvent', 'paste')

/** A block can be dragged without being selected; `view.dragging` then has it. */
export const draggedSelection = ({ dragging, state }: EditorView) =>
  (dragging as { readonly node?: Selection } | null)?.node ?? state.selection

/** Inserts text into the line with the caret, and blocks below it. */
function putIntoLine(tr: Transaction, slice: Slice): void {
  const line = lineWithin(slice)
  if (!line && !tr.selection.$from.sameParent(tr.selection.$to)) tr.deleteSelection()
  const { $from } = tr.selection
  const { name, spec } = $from.parent.type
  if (line) tr.replaceSelection(new Slice(inWords(line, spec.code ? '\n' : ' '), 0, 0))
  else pasteBlocks(tr, slice, $from.after() + (name === 'detailsSummary' ? 1 : 0))
}

const isEmptyLine = (line: Node | null) =>
  line?.type.name === 'paragraph' && line.content.size === 0

/** Pastes into the empty line at this place, or into a new one. */
function pasteBlocks(tr: Transaction, slice: Slice, place: number): void {
  if (!isEmptyLine(tr.doc.nodeAt(place)))
    tr.insert(place, tr.doc.type.schema.nodes.paragraph!.create())
  tr.setSelection(TextSelection.create(tr.doc, place + 1)).replaceSelection(slice)
}

/**
 * The inline content of a slice that is a single line. Text copied from a list, quotation or cell comes inside those.
 */
function lineWithin({ content, openStart, openEnd }: Slice): Fragment | null {
  const { firstChild, childCount } = content
  if (firstChild?.isInline) return content
  if (!firstChild || childCount > 1) return null
  if (firstChild.isTextblock) return firstChild.content
  const isOpen = Math.min(openStart, openEnd) > 0
  return isOpen ? lineWithin(new Slice(firstChild.content, openStart - 1, openEnd - 1)) : null
}

/** Inline content as plain text. A summary and code allow nothing else, and only code has line breaks. */
const inWords = ({ content }: Fragment, lineBreak: string) =>
  Fragment.fromArray(
    content.map(node => {
      const { schema, name } = node.type
      const range = { from: 0, to: node.nodeSize }
      const write = getTextSerializersFromSchema(schema)[name]
      const words = write?.({ node, parent: node, pos: 0, index: 0, range }) ?? node.textContent
      return words ? schema.text(words.replaceAll('\n', lineBreak), node.marks) : node
    }),
  )

const isWholeBlockSelected = ({ selection: { $from, $to } }: EditorState) =>
  $from.parentOffset === 0 && $to.parentOffset === $to.parent.content.size
