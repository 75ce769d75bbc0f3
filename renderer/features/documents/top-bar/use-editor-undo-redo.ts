import type { EditorHandle } from '@pages/editor/host/editor-handle'
import type { HistoryAvailability } from '@pages/editor/host/editor-props'
import { type RefObject, useMemo, useState } from 'react'

const NOTHING_TO_UNDO: HistoryAvailability = { canUndo: false, canRedo: false }

/** Whether undo and redo are available, and the functions that run them. */
export function useEditorUndoRedo(handle: RefObject<EditorHandle | null>) {
  const [history, setHistory] = useState(NOTHING_TO_UNDO)
  return useMemo(
    () => ({
      ...history,
      undo: () => handle.current?.undo(),
      redo: () => handle.current?.redo(),
      /** A new editor has no history, and emits no event until it has one. */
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
