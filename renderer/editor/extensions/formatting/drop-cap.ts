import { type DropCapLines, normalizeDropCapLines } from '@shared/drop-cap'
import { type Editor, Extension } from '@tiptap/core'
import { blockAroundSelection } from '../blocks/selected-blocks'

const USUAL_LINES = 3

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    dropCap: {
      toggleDropCap: () => ReturnType
      setDropCapLines: (lines: DropCapLines) => ReturnType
    }
  }
}

/** The large first letter of a paragraph. */
export const DropCapCommands = Extension.create({
  name: 'dropCap',

  addCommands() {
    return {
      toggleDropCap:
        () =>
        ({ editor, commands }) =>
          commands.updateAttributes('paragraph', {
            dropCapLines: getDropCapLines(editor) ? null : USUAL_LINES,
          }),
      setDropCapLines:
        dropCapLines =>
        ({ commands }) =>
          commands.updateAttributes('paragraph', { dropCapLines }),
    }
  },
})

/** The lines of the drop cap that the caret's paragraph has. */
export function getDropCapLines({ state }: Pick<Editor, 'state'>): DropCapLines | null {
  const paragraph = blockAroundSelection(state, ({ type }) => type.name === 'paragraph')
  return normalizeDropCapLines(paragraph?.node.attrs.dropCapLines)
}
