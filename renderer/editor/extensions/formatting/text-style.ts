/*
 * Changes the font, size, color, highlight and baseline of the selected text. Font, size and color
 * are attributes of one `textStyle` mark, so changing one has to carry the others along. Font and
 * size can also stand on a block, and there `changeStyle` first moves the block's value to its
 * words, then sets the new one on fully selected paragraphs, and last restyles the selected
 * ranges. With a bare caret the new style goes into the stored marks instead, for the words typed
 * next.
 */
import { type Command, type Editor, Extension } from '@tiptap/core'
import type { Mark, Node, Schema } from '@tiptap/pm/model'
import type { Transaction } from '@tiptap/pm/state'
import { setOnBlocks } from '../blocks/block-attributes'
import { type PlacedNode, selectedBlocks } from '../blocks/selected-blocks'

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    textStyle: {
      setFontFamily: (family: string) => ReturnType
      unsetFontFamily: () => ReturnType
      /** A CSS size, such as "18px". */
      setFontSize: (size: string) => ReturnType
      unsetFontSize: () => ReturnType
      setColor: (color: string) => ReturnType
      unsetColor: () => ReturnType
    }
    highlight: {
      setHighlight: (attributes?: { color: string }) => ReturnType
      toggleHighlight: (attributes?: { color: string }) => ReturnType
      unsetHighlight: () => ReturnType
    }
    baseline: {
      toggleSubscript: () => ReturnType
      toggleSuperscript: () => ReturnType
    }
  }
}

/** Styles that a block can have itself, besides the marks on its text. */
export const BLOCK_STYLES = ['fontFamily', 'fontSize'] as const

type BlockStyleName = (typeof BLOCK_STYLES)[number]
/**
 * Color exists only on marks, which is why `changeStyle` skips the work on blocks for it.
 */
type StyleName = BlockStyleName | 'color'

export const TextStyleCommands = Extension.create({
  name: 'textStyleCommands',

  addCommands() {
    return {
      setFontFamily: family => changeStyle('fontFamily', family),
      unsetFontFamily: () => changeStyle('fontFamily', null),
      setFontSize: size => changeStyle('fontSize', size),
      unsetFontSize: () => changeStyle('fontSize', null),
      setColor: color => changeStyle('color', color),
      unsetColor: () => changeStyle('color', null),
      setHighlight:
        attributes =>
        ({ commands }) =>
          commands.setMark('highlight', attributes),
      toggleHighlight:
        attributes =>
        ({ commands }) =>
          commands.toggleMark('highlight', attributes),
      unsetHighlight:
        () =>
        ({ commands }) =>
          commands.unsetMark('highlight'),
      toggleSubscript: toggleBaseline('subscript', 'superscript'),
      toggleSuperscript: toggleBaseline('superscript', 'subscript'),
    }
  },

  addKeyboardShortcuts() {
    return {
      'Mod-Shift-h': () => this.editor.commands.toggleHighlight(),
      'Mod-,': () => this.editor.commands.toggleSubscript(),
      'Mod-.': () => this.editor.commands.toggleSuperscript(),
    }
  },
})

/**
 * A null value removes the style.
 */
const changeStyle =
  (name: StyleName, value: string | null): Command =>
  ({ tr, state, dispatch }) => {
    if (!dispatch) return true
    const { empty, $from, ranges } = tr.selection
    // Read before any step is added, since each step clears the stored marks of a transaction. For
    // the same reason they are set again only at the end.
    const typedNext = tr.storedMarks ?? $from.marks()
    if (name !== 'color') {
      // Has to come before the new value is set on the paragraph, or that value would be turned
      // into marks and cleared again. When one word of an 18px paragraph becomes 12px, the other
      // words first get 18px as a mark, the paragraph loses its own size, and then only that word
      // changes.
      handDownToWords(tr, name)
      if (value) setWholeParagraphAttribute(tr, name, value)
    }
    if (empty) tr.setStoredMarks(withStyle(state.schema, typedNext, name, value))
    else for (const { $from, $to } of ranges) restyle(tr, $from.pos, $to.pos, name, () => value)
    return true
  }

/** Changes one style of a range. Each run of text keeps its other styles. */
function restyle(
  tr: Transaction,
  from: number,
  to: number,
  name: StyleName,
  change: (own: string | null) => string | null,
): void {
  const { schema } = tr.doc.type
  const type = schema.marks.textStyle!
  tr.doc.nodesBetween(from, to, ({ isInline, marks, nodeSize }, position) => {
    // Returning undefined, not false, lets the walk go on into the children of a block.
    if (!isInline) return
    const own = type.isInSet(marks)?.attrs[name] ?? null
    const value = change(own)
    if (value === own) return
    // A run can reach beyond the range. One at 10 with size 8, in a range from 12 to 30, is
    // changed from 12 to 18 only.
    const [start, end] = [Math.max(position, from), Math.min(position + nodeSize, to)]
    // Undefined when the run has no style left; the whole mark then goes.
    const style = type.isInSet(withStyle(schema, marks, name, value))
    if (style) tr.addMark(start, end, style)
    else tr.removeMark(start, end, type)
  })
}

function withStyle(schema: Schema, marks: readonly Mark[], name: StyleName, value: string | null) {
  const type = schema.marks.textStyle!
  const style = { ...type.isInSet(marks)?.attrs, [name]: value }
  // A mark whose values are all empty is dropped: taking the size from a word that has only a size
  // leaves no `textStyle` behind.
  return Object.values(style).some(Boolean)
    ? type.create(style).addToSet(marks)
    : type.removeFromSet(marks)
}

/**
 * If the selection covers whole paragraphs, sets the value on them too: the font of a paragraph limits how close its
 * lines can be, however small its words are.
 */
export function setWholeParagraphAttribute(tr: Transaction, name: string, value: string): boolean {
  const { from, to, empty } = tr.selection
  const blocks = selectedBlocks(tr, { isWanted: ({ isTextblock }) => isTextblock })
  // The borders of the paragraph itself needn't be selected, only its content. A paragraph at 10
  // with five letters has size 7, so a selection from 11 to 16 covers it.
  const isCovered = ({ node, position }: PlacedNode) =>
    node.type.name === 'paragraph' && from <= position + 1 && to >= position + node.nodeSize - 1
  // One block that is partly selected, or is no paragraph, keeps the value off all of them.
  if (empty || blocks.length === 0 || !blocks.every(isCovered)) return false
  setOnBlocks(tr, blocks, { [name]: value })
  return true
}

/** Turns a style of the selected blocks into marks on their text, so that a part can lose it. */
export function handDownToWords(tr: Transaction, name: BlockStyleName): void {
  const blocks = selectedBlocks(tr, { isWanted: ({ attrs }) => Boolean(attrs[name]) })
  for (const { node, position } of blocks) {
    // Words with a value of their own keep it; only the others take that of the block. Marks don't
    // change the length of the text, so the positions of later blocks still hold.
    restyle(tr, position, position + node.nodeSize, name, own => own ?? node.attrs[name])
  }
  setOnBlocks(tr, blocks, { [name]: null })
}

export const hasOwnStyle = ({ attrs }: Node): boolean => BLOCK_STYLES.some(name => attrs[name])

/** The font or size that was chosen for the selected words, or for their block. */
export const getChosenStyle = (editor: Editor, name: BlockStyleName): string | null =>
  editor.getAttributes('textStyle')[name] ?? editor.state.selection.$from.parent.attrs[name] ?? null

/** Superscript and subscript exclude each other. */
const toggleBaseline =
  (name: string, other: string) =>
  (): Command =>
  ({ chain }) =>
    chain().unsetMark(other).toggleMark(name).run()
