/*
 * Adds commands and typed shortcuts for horizontalRule nodes. The attribute commands pass
 * ornaments and colours through the shared divider helpers before storing them on the node.
 * Inserting by command hands the open transaction to insertBlockAndGoOn, which reads the selection
 * from it and then places the caret.
 */
import {
  type DividerOrnament,
  getDividerColor,
  getDividerLine,
  getOrnamentMark,
  normalizeDividerOrnament,
} from '@shared/content/divider'
import { canInsertNode, Extension, InputRule, nodeInputRule } from '@tiptap/core'
import { TextSelection } from '@tiptap/pm/state'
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
          // Without dispatch, as in a can() check, only the answer counts and the transaction
          // stays untouched.
          if (dispatch) insertBlockAndGoOn(tr, horizontalRule!.create())
          return true
        },
      setDividerOrnament:
        ornament =>
        ({ commands }) => {
          // If normalizing yields null, line and mark are undefined, and the two getters decide
          // what is stored.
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
    const type = this.editor.schema.nodes.horizontalRule!
    // "---" and "—-" fire on their last hyphen, while "___" and "***" wait for a space. The
    // anchors demand that the marker is all the text from the start of the block to the caret.
    const rule = nodeInputRule({ find: /^(?:---|—-|___\s|\*\*\*\s)$/, type })
    return [
      new InputRule({
        find: rule.find,
        // Null means the rule doesn't apply, so the typed characters stay as text.
        handler: props =>
          // a divider above a summary would split the details
          props.state.selection.$from.parent.type.name === 'detailsSummary'
            ? null
            : rule.handler(props),
      }),
      // "* * *": its first asterisk has started a list, which the rest of the chapter would belong to
      new InputRule({
        find: /^\* \*$/,
        handler({ state: { doc, tr }, range }) {
          const $from = doc.resolve(range.from)
          // Counted from the paragraph, -1 is the list item and -2 the list; a top-level paragraph
          // has no such ancestor.
          const list = $from.node(-2)
          if (list?.type.name !== 'bulletList' || list.textContent !== '* *') return null
          const start = $from.before(-2)
          tr.replaceWith(start, $from.after(-2), type.schema.nodes.paragraph!.create())
          // The caret must be inside the new paragraph before the insertion: with the list at 10,
          // the paragraph opens at 10 and its text begins at 11.
          tr.setSelection(TextSelection.create(tr.doc, start + 1))
          insertBlockAndGoOn(tr, type.create())
        },
      }),
    ]
  },
})
