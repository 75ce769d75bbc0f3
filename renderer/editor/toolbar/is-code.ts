import type { Editor } from '@tiptap/core'

/** Whether the selected words are code, which takes no formats, links or notes. */
export const isCode = (editor: Editor) => editor.isActive('codeBlock') || editor.isActive('code')
