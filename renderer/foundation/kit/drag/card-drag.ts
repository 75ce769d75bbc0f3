import type { DraggableAttributes, DraggableSyntheticListeners } from '@dnd-kit/core'
import type { DragEvent, SyntheticEvent } from 'react'
import { translate } from '../../texts/translate'

const CONTROLS = [
  'button, input, textarea, select, a',
  '[contenteditable="true"], [role="textbox"]',
  '[role="button"], [role="checkbox"], [role="menuitem"], [data-card-interactive="true"]',
].join(', ')

/** Whether an event comes from a control in a card. React also bubbles events up from its popups. */
export function isInteractiveCardTarget(target: EventTarget | null, card: Element): boolean {
  if (!(target instanceof Element)) return false
  if (!card.contains(target)) return true
  const control = target.closest(CONTROLS)
  return control !== null && control !== card && card.contains(control)
}

type Draggable = {
  readonly attributes: DraggableAttributes
  readonly listeners: DraggableSyntheticListeners
}

/** Who took a column by its name a second time moved the selected words into the name of another. */
function keepWordsInField(event: DragEvent): void {
  if (event.target instanceof HTMLInputElement) event.preventDefault()
}

/** Makes a whole card the drag handle, except for its controls. */
export function cardDragProps({ attributes, listeners = {} }: Draggable, label: string) {
  const handlers = Object.entries(listeners).map(([name, handle]) => [
    name,
    (event: SyntheticEvent) => {
      if (!isInteractiveCardTarget(event.target, event.currentTarget)) handle(event)
    },
  ])
  // Not the role of a button: that would hide the card's controls from assistive technology.
  const { 'aria-pressed': _, ...described } = attributes
  const own = {
    role: 'group',
    'aria-roledescription': translate('ui.sortable.item'),
    'aria-label': label,
    'data-draggable': '',
    onDragStart: keepWordsInField,
  }
  return { ...described, ...own, ...(Object.fromEntries(handlers) as object) }
}
