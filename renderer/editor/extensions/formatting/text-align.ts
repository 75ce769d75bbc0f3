import type { TextAlignment } from '@shared/typography/text-alignments'
import { Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { setOnBlocks } from '../blocks/block-attributes'
import { selectedBlocks } from '../blocks/selected-blocks'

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
          if (dispatch) setOnBlocks(tr, blocks, { textAlign: alignment })
          return blocks.length > 0
        },
    }
  },

  addKeyboardShortcuts() {
    return {
      'Mod-Shift-l': () => this.editor.commands.setTextAlign('left'),
      'Mod-Shift-e': () => this.editor.commands.setTextAlign('center'),
      'Mod-Shift-r': () => this.editor.commands.setTextAlign('right'),
      'Mod-Shift-j': () => this.editor.commands.setTextAlign('justify'),
    }
  },
})

const isAlignable = ({ isTextblock, attrs }: Node) => isTextblock && 'textAlign' in attrs
