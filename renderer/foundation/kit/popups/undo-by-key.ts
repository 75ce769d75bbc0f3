import { isUndoKey } from '../../format/shortcuts'

/** What the notices on screen can undo, by the id of the notice; the newest comes last. */
const offers = new Map<string, () => void>()

export const offerUndoByKey = (notice: string, undo: () => void) => void offers.set(notice, undo)

export const withdrawUndoByKey = (notice: string) => void offers.delete(notice)

/**
 * Call when the writer changes something that has an undo of its own, such as a text. It was done after what the
 * notices report, so it is undone first.
 */
export const noteUndoableEdit = () => offers.clear()

/** For each way to undo, before it turns to anything else. Returns false if no notice reports what was done last. */
export function undoReported(): boolean {
  const undo = [...offers.values()].at(-1)
  undo?.()
  return undo !== undefined
}

/** Ctrl+Z undoes what was done last: what the newest notice reports, until something is written. */
export function listenForUndo(): () => void {
  const listener = new AbortController()
  const options = { capture: true, signal: listener.signal }
  const undoNewest = (event: KeyboardEvent) => {
    if (!isUndoKey(event) || !undoReported()) return
    event.preventDefault()
    event.stopPropagation()
  }
  window.addEventListener('keydown', undoNewest, options)
  window.addEventListener('input', noteUndoableEdit, options)
  return () => listener.abort()
}
