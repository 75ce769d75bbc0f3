import type { EditorProps } from '@tiptap/pm/view'

export type Paste = NonNullable<EditorProps['handlePaste']>
export type Drop = NonNullable<EditorProps['handleDrop']>

/** Tiptap's nodes and marks with a paste handler. */
export type LibraryPaste = 'link' | 'orderedList' | 'codeBlock'
