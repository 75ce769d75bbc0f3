import type { ChainedCommands, Editor } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'

/**
 * Begins what a menu or a toolbar does to the text: the writer is back in the text, and undo takes back
 * this and nothing that was typed just before.
 */
export const menuAction = (editor: Editor): ChainedCommands =>
  editor
    .chain()
    .focus(null, { scrollIntoView: false })
    .command(({ tr }) => Boolean(closeHistory(tr)))
