import type { RichContentNode } from '@shared/content/rich-content'
import { Editor, type JSONContent } from '@tiptap/core'
import { TextSelection } from '@tiptap/pm/state'
import { onTestFinished } from 'vitest'
import {
  buildFullEditorExtensions,
  type EditorExtensionOptions,
} from '../extensions/editor-extensions'

type Options = Partial<EditorExtensionOptions>

/** The editor of chapters without a screen around it. Blocks are given as nodes, or as words. */
export function openEditor(
  blocks: readonly (RichContentNode | string)[],
  options: Options = {},
): Editor {
  const content = { type: 'doc', content: blocks.map(toBlock) }
  const editor = new Editor({
    content: content as JSONContent,
    extensions: buildFullEditorExtensions({
      placeholder: '',
      getProjectUuid: () => 'book',
      ...options,
    }),
  })
  // otherwise the editor accesses the DOM after the test has removed it
  onTestFinished(() => editor.destroy())
  return editor
}

export const textNode = (text: string): RichContentNode => ({ type: 'text', text })

export const paragraph = (text: string, attrs: RichContentNode['attrs'] = {}): RichContentNode => ({
  type: 'paragraph',
  attrs,
  ...(text && { content: [textNode(text)] }),
})

const toBlock = (block: RichContentNode | string) =>
  typeof block === 'string' ? paragraph(block) : block

/** The words of each block, to compare a whole text at a glance. */
export const linesOf = ({ state: { doc } }: Editor): string[] =>
  doc.content.content.map(({ textContent }) => textContent)

/** The plain text that all of a document is copied as. */
export function copyAll({ state, view }: Editor): string {
  const [start, end] = [1, state.doc.content.size].map(at => state.doc.resolve(at))
  view.dispatch(state.tr.setSelection(TextSelection.between(start!, end!)))
  return view.serializeForClipboard(view.state.selection.content()).text
}
