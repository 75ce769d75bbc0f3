import { translate } from '@pages/foundation/texts/translate'
import { isHistoryTransaction } from '@tiptap/pm/history'
import type { EditorState, Transaction } from '@tiptap/pm/state'
import { isInTable } from '@tiptap/pm/tables'
import { ReplaceStep } from '@tiptap/pm/transform'
import type { EditorView } from '@tiptap/pm/view'
import { isProgramEdit } from '../extensions/program-edit'

// Shared by the suggestions of names and of speakers: when they appear, their keys and their widget.

export type Direction = 1 | -1

const REVEAL_AFTER_MS = 500

/** Whether a transaction was caused by typing. */
export const isTypedInput = (tr: Transaction) =>
  tr.steps.some(step => step instanceof ReplaceStep && step.slice.size > 0) &&
  tr.selection.empty &&
  !tr.getMeta('uiEvent') &&
  !tr.getMeta('composition') &&
  !isHistoryTransaction(tr) &&
  !isProgramEdit(tr)

/** In a table, Tab leads to the next cell: a suggestion would take it, and the next cell's words with it. */
export const mayTakeTab = (state: EditorState) => !isInTable(state)

/** A plugin view that calls `reveal` when `hiddenOffer` has returned the same value for a while. */
export function revealAfterPause(hiddenOffer: () => unknown, reveal: () => void) {
  let waitingFor: unknown
  let timer: ReturnType<typeof setTimeout> | undefined
  return {
    update() {
      const offer = hiddenOffer()
      if (offer === waitingFor) return
      waitingFor = offer
      clearTimeout(timer)
      if (offer) timer = setTimeout(reveal, REVEAL_AFTER_MS)
    },
    destroy: () => clearTimeout(timer),
  }
}

export const isComposingKey = (view: EditorView, event: KeyboardEvent) =>
  event.isComposing || view.composing || event.keyCode === 229

type KeyHandlers = {
  /** A suggestion handles keys only once it is visible. */
  readonly isVisible: boolean
  readonly accept?: () => void
  readonly dismiss: () => void
  readonly cycle?: (direction: Direction) => void
  /** Called for each key that the suggestion doesn't handle. */
  readonly onOtherKey?: () => void
}

/** Left and right stay with the caret: a forgotten comma goes in front of the quotation mark just typed. */
const DIRECTIONS: Record<string, Direction> = { ArrowUp: -1, ArrowDown: 1 }

/** Returns whether the key was consumed. */
export function handleInlineSuggestionKey(
  view: EditorView,
  event: KeyboardEvent,
  handlers: KeyHandlers,
): boolean {
  if (isComposingKey(view, event)) return false
  const isPlain = !(event.altKey || event.ctrlKey || event.metaKey || event.shiftKey)
  if (isPlain && event.key === 'Escape') {
    // or the popover around a note closes too
    if (handlers.isVisible) event.stopPropagation()
    handlers.dismiss()
    return handlers.isVisible
  }
  const action = isPlain && handlers.isVisible ? actionOfKey(event.key, handlers) : undefined
  ;(action ?? handlers.onOtherKey)?.()
  return action !== undefined
}

function actionOfKey(key: string, { accept, cycle }: KeyHandlers) {
  if (key === 'Tab') return accept
  const direction = DIRECTIONS[key]
  return direction && cycle && (() => cycle(direction))
}

export const cycled = (index: number, step: number, count: number) => (index + step + count) % count

type WidgetOptions = {
  readonly labels: readonly string[]
  readonly selectedIndex: number
  readonly direction: Direction
  /** The text of a suggestion with one row. */
  readonly completion: string
  readonly ariaLabel: string
  readonly onPick?: () => void
}

export function element<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  attributes: Readonly<Record<string, string>>,
  ...children: readonly (Node | string)[]
) {
  const made = document.createElement(tag)
  for (const [name, value] of Object.entries(attributes)) made.setAttribute(name, value)
  made.append(...children)
  return made
}

/** One completion, or a wheel of three rows where there are several names. */
export function createInlineSuggestionWidget(options: WidgetOptions): HTMLElement {
  const { labels, selectedIndex, direction, completion, ariaLabel, onPick } = options
  const row = (text: string, hint: string, isSelected = true) => {
    const className = `inline-suggestion-row${isSelected ? ' is-selected' : ''}`
    const key = element('kbd', { class: 'kbd', 'aria-hidden': 'true' }, hint)
    if (!onPick) return element('span', { class: className }, text, key)
    const label = isSelected
      ? ariaLabel
      : translate('editor.suggestion.chooseNamed', { name: text })
    const attributes = { class: className, type: 'button', tabindex: '-1', 'aria-label': label }
    return Object.assign(element('button', attributes, text, key), { onclick: onPick })
  }
  const labelAt = (step: number) => labels[cycled(selectedIndex, step, labels.length)]!
  const isWheel = labels.length > 1
  const rows = isWheel
    ? [row(labelAt(-1), '↑', false), row(labelAt(0), 'Tab'), row(labelAt(1), '↓', false)]
    : [row(completion, labels.length > 0 ? 'Tab' : translate('editor.suggestion.choose'))]
  const wheel = `inline-suggestion-wheel inline-suggestion-${direction > 0 ? 'next' : 'previous'}`
  const attributes = {
    class: `inline-suggestion ${isWheel ? wheel : 'inline-suggestion-completion'}`,
    contenteditable: 'false',
    role: 'status',
    'aria-label': ariaLabel,
  }
  const widget = element('span', attributes, ...rows)
  widget.onmousedown = event => event.preventDefault()
  requestAnimationFrame(() => keepInView(widget))
  return widget
}

/** Moves the suggestion below the line if it would overflow the page or the note, and above the last line of a page. */
function keepInView(widget: HTMLElement): void {
  const page = widget.closest('.editor-scroller, .note-card')?.getBoundingClientRect()
  const { left: start = 0, right: end = innerWidth } = page ?? {}
  const { left, right } = widget.getBoundingClientRect()
  // Hebrew and Arabic lines end at the left
  const shift = left < start ? start + 8 - left : Math.min(0, end - 8 - right)
  if (shift === 0) return
  widget.dataset.below = ''
  widget.style.setProperty('--shift', `${shift / widget.currentCSSZoom}px`)
  if (page && widget.getBoundingClientRect().bottom > page.bottom) widget.dataset.above = ''
}
