import {
  type DividerOrnament,
  getDividerColor,
  getDividerLine,
  getOrnamentMark,
  normalizeDividerOrnament,
} from '@shared/content/divider'
import { canInsertNode, Extension, nodeInputRule } from '@tiptap/core'
import { insertBlockAndGoOn } from './insert-block'

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    divider: {
      setHorizontalRule: () => ReturnType
      setDividerOrnament: (ornament: DividerOrnament | null) => ReturnType
      setDividerColor: (color: string | null) => ReturnType
      setDividerMarkColor: (color: string | null) => ReturnType
    }
  }
}

/** Divides the text, and gives dividers their ornaments. */
export const DividerEditing = Extension.create({
  name: 'dividerEditing',

  addCommands() {
    return {
      setHorizontalRule:
        () =>
        ({ tr, state, dispatch }) => {
          const { horizontalRule } = state.schema.nodes
          if (!canInsertNode(state, horizontalRule!)) return false
          if (dispatch) insertBlockAndGoOn(tr, horizontalRule!.create())
          return true
        },
      setDividerOrnament:
        ornament =>
        ({ commands }) => {
          const { line, mark } = normalizeDividerOrnament(ornament) ?? {}
          return commands.updateAttributes('horizontalRule', {
            dividerStyle: null,
            dividerLine: getDividerLine(line),
            dividerMark: getOrnamentMark(mark),
          })
        },
      setDividerColor:
        color =>
        ({ commands }) =>
          commands.updateAttributes('horizontalRule', { dividerColor: getDividerColor(color) }),
      setDividerMarkColor:
        color =>
        ({ commands }) =>
          commands.updateAttributes('horizontalRule', { dividerMarkColor: getDividerColor(color) }),
    }
  },

  addInputRules() {
    return [
      nodeInputRule({
        find: /^(?:---|—-|___\s|\*\*\*\s)$/,
        type: this.editor.schema.nodes.horizontalRule!,
      }),
    ]
  },
})
