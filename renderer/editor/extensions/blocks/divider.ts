import {
  type DividerOrnament,
  getDividerColor,
  getDividerLine,
  getOrnamentMark,
  normalizeDividerOrnament,
} from '@shared/content/divider'
import { canInsertNode, Extension, nodeInputRule } from '@tiptap/core'
import { Selection } from '@tiptap/pm/state'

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
          const { horizontalRule, paragraph } = state.schema.nodes
          if (!canInsertNode(state, horizontalRule!)) return false
          if (!dispatch) return true
          tr.replaceSelectionWith(horizontalRule!.create())
          // the caret goes on below, where there may be nothing yet
          const after = tr.doc.resolve(tr.selection.to)
          const next = Selection.findFrom(after, 1, true)
          if (!next) tr.insert(after.pos, paragraph!.create())
          tr.setSelection(Selection.near(tr.doc.resolve(after.pos), 1)).scrollIntoView()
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
