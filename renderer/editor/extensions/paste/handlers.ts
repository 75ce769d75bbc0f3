import type { EditorProps } from '@tiptap/pm/view'

export type Paste = NonNullable<EditorProps['handlePaste']>
export type Drop = NonNullable<EditorProps['handleDrop']>

export type LibraryPaste = 'link' | 'orderedList' | 'codeBlock'
