import { noteUndoableEdit } from '@pages/foundation/kit/popups/undo-by-key'
import type { MapPin } from '@shared/maps/map-pin'
import { replaceEqualDeep } from '@tanstack/react-query'
import type { Land } from '../land/land'
import type { MapEditorState } from '../state/map-state'

const MAX_STEPS = 100

export type Drawing = {
  readonly state: MapEditorState
  /** The land once it has been painted on; until then the images in `state` hold it. */
  readonly painted: Land | null
}

/** A step changes the drawing or the pins, never both: undoing a stroke cannot touch a pin. */
export type MapCheckpoint = Drawing | { readonly pins: readonly MapPin[] }

type Step = { readonly before: MapCheckpoint; readonly after: MapCheckpoint }

const isEqual = (a: unknown, b: unknown) => replaceEqualDeep(a, b) === a

/** Compares by content, apart from the view and the tool preference, which undo leaves alone. */
export const isSameDrawing = (a: Drawing, b: Drawing) =>
  a.painted === b.painted &&
  isEqual(a.state, { ...b.state, view: a.state.view, tooling: a.state.tooling })

export class MapHistory {
  private done: Step[] = []
  private undone: Step[] = []
  private openGesture: string | undefined

  get canUndo() {
    return this.done.length > 0
  }

  get canRedo() {
    return this.undone.length > 0
  }

  /** Consecutive changes of one `gesture` make one step, until `endGesture`. */
  record(before: MapCheckpoint, after: MapCheckpoint, gesture?: string): void {
    noteUndoableEdit()
    const joined = gesture && gesture === this.openGesture ? this.done.pop() : undefined
    this.done = [...this.done, { before: joined?.before ?? before, after }].slice(-MAX_STEPS)
    this.undone = []
    this.openGesture = gesture
  }

  /** A gesture that ends where it began leaves no step. */
  endGesture(): void {
    const step = this.openGesture ? this.done.at(-1) : undefined
    this.openGesture = undefined
    if (step && isSameDrawing(step.before as Drawing, step.after as Drawing)) this.done.pop()
  }

  /** Returns what to restore. */
  undo(): MapCheckpoint | undefined {
    this.endGesture()
    const step = this.done.pop()
    if (step) this.undone.push(step)
    return step?.before
  }

  redo(): MapCheckpoint | undefined {
    const step = this.undone.pop()
    if (step) this.done.push(step)
    return step?.after
  }
}
