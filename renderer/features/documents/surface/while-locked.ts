import type { Editor } from '@tiptap/core'

/** Keeps the text from being edited while it is stored or replaced. */
export async function whileLocked<Result>(
  editor: Editor,
  work: () => Promise<Result>,
): Promise<Result> {
  editor.setEditable(false, false)
  try {
    return await work()
  } finally {
    if (!editor.isDestroyed) editor.setEditable(true, false)
  }
}
