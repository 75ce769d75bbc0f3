/*
 * Compares the undo and redo depth after each transaction with what was last reported, so that
 * typing on doesn't call the screen at every key.
 */
import type { Editor } from '@tiptap/core'
import { redoDepth, undoDepth } from '@tiptap/pm/history'
import { useEffect, useEffectEvent } from 'react'
import type { HistoryAvailability } from './editor-props'

/** Calls `onChange` when undo or redo becomes available or unavailable. */
export function useHistoryAvailability(
  editor: Editor,
  onChange: ((history: HistoryAvailability) => void) | undefined,
): void {
  // An effect event, so a new `onChange` is used without subscribing again, which would reset
  // `known`.
  const report = useEffectEvent((history: HistoryAvailability) => onChange?.(history))
  useEffect(() => {
    // An editor without history reports nothing at first.
    let known: HistoryAvailability = { canUndo: false, canRedo: false }
    const look = () => {
      const { state } = editor
      const canUndo = undoDepth(state) > 0
      const canRedo = redoDepth(state) > 0
      if (canUndo === known.canUndo && canRedo === known.canRedo) return
      known = { canUndo, canRedo }
      report(known)
    }
    look()
    editor.on('transaction', look)
    return () => void editor.off('transaction', look)
  }, [editor])
}
