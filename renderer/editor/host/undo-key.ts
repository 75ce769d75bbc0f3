import { isMac, isUndoKey, shortcutKey } from '@pages/foundation/format/shortcuts'
import type { KeyboardEvent } from 'react'

type History = { readonly undo: () => void; readonly redo: () => void }

/**
 * Undoes and redoes by the keys of the text while a button beside it has the focus, as after "Replace all"
 * or a merge. Fields and the text itself have an undo of their own.
 */
export function handleUndoKey(event: KeyboardEvent<HTMLElement>, history: History): void {
  const { altKey, ctrlKey, metaKey, shiftKey } = event
  const isInText = (event.target as Element).closest('input, textarea, [contenteditable="true"]')
  const hasModifier = !altKey && (isMac() ? metaKey : ctrlKey)
  const isRedo = hasModifier && shortcutKey(event) === (shiftKey ? 'z' : 'y')
  if (isInText || !(isRedo || isUndoKey(event))) return
  event.preventDefault()
  if (isRedo) history.redo()
  else history.undo()
}
