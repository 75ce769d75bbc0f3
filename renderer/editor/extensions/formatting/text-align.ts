/*
 * Sets the alignment of the selected blocks, by command or by shortcut, and finds the one they
 * share. Both ways work on the same choice of blocks: textblocks whose attributes include
 * `textAlign`. A block stores null when it has no alignment of its own, so reading has to fill in
 * the default that writing left out.
 */
import { TEXT_ALIGNMENTS, type TextAlignment } from '@shared/typography/text-alignments'
import { Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import type { EditorState } from '@tiptap/pm/state'
import { setBlockAttributes } from '../blocks/block-attributes'
import { type PlacedNode, selectedBlocks } from '../blocks/selected-blocks'
import { selectUpToBorder } from '../keys/selection-boundary-delete'
import { paragraphIndentOf } from './first-line-indent'
import { hasRightToLeftText } from './right-to-left-text'

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    textAlign: {
      /** `null` restores the default alignment. */
      setTextAlign: (alignment: TextAlignment | null) => ReturnType
    }
  }
}

export const TextAlignCommands = Extension.create({
  name: 'textAlign',

  addCommands() {
    return {
      setTextAlign:
        alignment =>
        ({ tr, state, dispatch }) => {
          const blocks = selectedBlocks(state, { isWanted: isAlignable })
          const changes = blocks.map(({ node, position }) => {
            const textAlign = alignment === 'left' && isLeftAnyway(node, state) ? null : alignment
            return [position, { textAlign }] as const
          })
          // Without `dispatch` the command is only asked whether it could run: nothing changes,
          // but the answer still tells whether there is a block to align.
          if (dispatch) setBlockAttributes(tr, new Map(changes))
          return blocks.length > 0
        },
    }
  },

  addKeyboardShortcuts() {
    const { editor } = this
    // A true result of `selectUpToBorder` ends the key there, and the command doesn't run.
    const align = (alignment: TextAlignment) => () =>
      selectUpToBorder(editor.view) || editor.commands.setTextAlign(alignment)
    return {
      'Mod-Shift-l': align('left'),
      'Mod-Shift-e': align('center'),
      'Mod-Shift-r': align('right'),
      'Mod-Shift-j': align('justify'),
    }
  },
})

/** What all selected blocks share. Paragraphs outside of lists and quotations follow the writer's general setting. */
export function getTextAlign(state: EditorState): TextAlignment | undefined {
  const blocks = selectedBlocks(state, { isWanted: isAlignable })
  const { defaultTextAlign } = paragraphIndentOf(state)
  const alignmentOf = ({ node, position }: PlacedNode) => {
    // `position` lies before the block, so its depth is that of the parent: 0 for a paragraph
    // directly in the document, 1 for one in a quotation.
    const isGeneral = node.type.name === 'paragraph' && state.doc.resolve(position).depth === 0
    return node.attrs.textAlign ?? (isGeneral ? defaultTextAlign : 'left')
  }
  // A centered block beside a left one gives undefined, as no alignment fits both.
  return TEXT_ALIGNMENTS.find(each => blocks.every(block => alignmentOf(block) === each))
}

/**
 * Asks for the key, not its value: a block with the default alignment holds null there and still
 * counts.
 */
const isAlignable = ({ isTextblock, attrs }: Node) => isTextblock && 'textAlign' in attrs

/** Such a paragraph keeps no alignment of its own: it would stay ragged when the writer justifies the book. */
const isLeftAnyway = ({ type }: Node, state: EditorState) =>
  type.name === 'paragraph' &&
  paragraphIndentOf(state).defaultTextAlign === 'left' &&
  !hasRightToLeftText(state)
