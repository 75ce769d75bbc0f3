import type { EditorProps } from '@tiptap/pm/view'

export type Paste = NonNullable<EditorProps['handlePaste']>
export type Drop = NonNullable<EditorProps['handleDrop']>

/** Nodes and marks of the library that take pastes of their own. */
export type LibraryPaste = 'link' | 'orderedList' | 'codeBlock'
