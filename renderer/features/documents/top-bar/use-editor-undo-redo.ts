import type { EditorHandle } from '@pages/editor/host/editor-handle'
import type { HistoryAvailability } from '@pages/editor/host/editor-props'
import { isMac } from '@pages/foundation/format/shortcuts'
import { type KeyboardEvent, type RefObject, useMemo, useState } from 'react'

const NOTHING_TO_UNDO: HistoryAvailability = { canUndo: false, canRedo: false }

/** Whether undo and redo are available, and the functions that run them. */
export function useEditorUndoRedo(handle: RefObject<EditorHandle | null>) {
  const [history, setHistory] = useState(NOTHING_TO_UNDO)
  return useMemo(
    () => ({
      ...history,
      undo: () => handle.current?.undo(),
      redo: () => handle.current?.redo(),
      /** A new editor has no history, and says so only when it gets one. */
      reset: () => setHistory(NOTHING_TO_UNDO),
      handleHistoryChange: (next: HistoryAvailability) =>
        setHistory(known =>
          known.canUndo === next.canUndo && known.canRedo === next.canRedo ? known : next,
        ),
    }),
    [history, handle],
  )
}

export type EditorHistory = ReturnType<typeof useEditorUndoRedo>

/**
 * Undoes and redoes by the keys of the text while a button of the bar above it has the focus, as it has
 * after the dialogs that replace the text.
 */
export function handleHistoryKey(event: KeyboardEvent<HTMLElement>, history: EditorHistory): void {
  const { altKey, shiftKey, currentTarget, target } = event
  const hasModifier = isMac() ? event.metaKey : event.ctrlKey
  // the keys of open menus and dialogs come here too
  if (!hasModifier || altKey || !currentTarget.contains(target as Node)) return
  const key = event.key.toLowerCase()
  const isRedo = shiftKey ? key === 'z' : key === 'y'
  if (!isRedo && (shiftKey || key !== 'z')) return
  event.preventDefault()
  if (isRedo) history.redo()
  else history.undo()
}
