import type { Extensions } from '@tiptap/core'
import { Dropcursor, Gapcursor, Placeholder, UndoRedo } from '@tiptap/extensions'
import { editorContent } from './editor-content'

/** What extensions ask of the editor's surroundings. The functions are asked anew each time. */
export type EditorExtensionOptions = {
  readonly placeholder: string
  readonly getProjectId: () => number | null
  /** Where a document has a title, what it reads when empty. */
  readonly requiredTitle?: string
  readonly quillwardMode: boolean
}

/** The editor of chapters and of entries about the world. */
export const buildFullEditorExtensions = (options: EditorExtensionOptions): Extensions => [
  ...writing(options),
]

/** The small editor of notes. */
export const buildCompactEditorExtensions = (options: EditorExtensionOptions): Extensions => [
  ...writing(options),
]

/** Text that is only read. */
export const buildReadOnlyEditorExtensions = (): Extensions => [...editorContent]

const writing = ({ placeholder }: EditorExtensionOptions): Extensions => [
  ...editorContent,
  UndoRedo,
  Dropcursor.configure({ width: 2 }),
  Gapcursor,
  Placeholder.configure({ placeholder }),
]
