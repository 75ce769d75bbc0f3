import { realElement } from './find-element'
import { hookContext } from './hooks'
import { readAction, type StepAction } from './options'
import type { StepActivation, WaymarkEngine } from './types'

const POINTER_TYPES = [
  'click',
  'mousedown',
  'mouseup',
  'pointerdown',
  'pointerup',
  'dblclick',
  'contextmenu',
  'auxclick',
]

export const isPointerType = (type: string) => POINTER_TYPES.includes(type)

const DOUBLE_CLICK_MS = 500
const DOUBLE_CLICK_PX = 8

const isSecondClick = (event: MouseEvent, first: MouseEvent | undefined) =>
  first !== undefined &&
  event.detail >= 2 &&
  event.timeStamp - first.timeStamp <= DOUBLE_CLICK_MS &&
  Math.abs(event.clientX - first.clientX) < DOUBLE_CLICK_PX &&
  Math.abs(event.clientY - first.clientY) < DOUBLE_CLICK_PX

/** Calls `complete` once the action that the step asks for has happened on its element. */
export function listenForAction(
  engine: WaymarkEngine,
  activation: StepActivation,
  complete: () => void,
): void {
  const { step, controller } = activation
  const { signal } = controller
  const action = readAction(engine.config, step)
  let pending: { readonly event: Event; readonly timer: ReturnType<typeof setTimeout> } | undefined

  const settle = () => {
    const event = pending?.event
    clearTimeout(pending?.timer)
    pending = undefined
    activation.isSettling = false
    if (!event || signal.aborted) return
    const { activeElement } = engine.state
    const isMeant =
      activeElement !== undefined &&
      !engine.consumed.has(event) &&
      (action.when?.(realElement(activeElement), step, hookContext(engine, { event })) ?? true)
    if (isMeant) {
      if (isPointerType(event.type)) engine.state.lastAdvance = event as MouseEvent
      complete()
    }
    activation.recheckElement?.()
  }
  const notice = (event: Event) => {
    if (!concerns(engine, action, event)) return
    clearTimeout(pending?.timer)
    activation.isSettling = true
    // the page may keep the event from coming back up
    pending = { event, timer: setTimeout(settle) }
  }
  for (const type of action.types) {
    window.addEventListener(type, notice, { capture: true, signal })
    window.addEventListener(type, settle, { signal })
  }
}

function concerns({ state }: WaymarkEngine, action: StepAction, event: Event): boolean {
  const { activeElement, transition, lastAdvance } = state
  if (!activeElement || !event.composedPath().includes(activeElement)) return false
  if (!isPointerType(event.type)) return true
  if (action.isImplicitClick && transition) return false
  return !isSecondClick(event as MouseEvent, lastAdvance)
}
