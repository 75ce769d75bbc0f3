import { type Command, Extension, getMarkAttributes } from '@tiptap/core'
import type { EditorState, Transaction } from '@tiptap/pm/state'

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

type StyleName = 'fontFamily' | 'fontSize' | 'color'

/** Fonts, sizes, colours and heights of chosen words. */
export const TextStyleCommands = Extension.create({
  name: 'textStyleCommands',

  addCommands() {
    return {
      setFontFamily: setStyle('fontFamily'),
      unsetFontFamily: unsetStyle('fontFamily'),
      setFontSize: setStyle('fontSize'),
      unsetFontSize: unsetStyle('fontSize'),
      setColor: setStyle('color'),
      unsetColor: unsetStyle('color'),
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

const setStyle =
  (name: StyleName) =>
  (value: string): Command =>
  ({ chain }) =>
    chain()
      .setMark('textStyle', { [name]: value })
      .run()

/** A pasted paragraph may carry size and font itself; without them its words would not look plain. */
const unsetStyle =
  (name: StyleName) =>
  (): Command =>
  ({ state, chain }) => {
    const style = { ...getMarkAttributes(state, 'textStyle'), [name]: null }
    const isPlain = Object.values(style).every(value => !value)
    return chain()
      .command(({ tr, state, dispatch }) => {
        if (dispatch && name !== 'color') clearOnBlocks(tr, state, name)
        return true
      })
      .command(({ commands }) =>
        isPlain ? commands.unsetMark('textStyle') : commands.setMark('textStyle', style),
      )
      .run()
  }

function clearOnBlocks(transaction: Transaction, { selection }: EditorState, name: StyleName) {
  const { from, to } = selection
  transaction.doc.nodesBetween(from, to, (node, position) => {
    if (node.isTextblock && node.attrs[name]) transaction.setNodeAttribute(position, name, null)
  })
}

/** Text stands above or below the line, never both. */
const toggleBaseline =
  (name: string, other: string) =>
  (): Command =>
  ({ chain }) =>
    chain().unsetMark(other).toggleMark(name).run()
