/** The attribute's value is the selector of the list's items, such as `data-focus-in-place="tbody tr"`. */
const LIST = '[data-focus-in-place]'

type Place = {
  readonly list: HTMLElement
  readonly item: Element
  readonly index: number
  /** Which button of the item it is, counted from the last; -1 for anything else. */
  readonly buttonIndex: number
}

const places = new WeakMap<Element, Place>()

let lastControl: Element | undefined

const removal = new MutationObserver(() => {
  if (!lastControl || lastControl.isConnected) return
  const control = lastControl
  lastControl = undefined
  // Does nothing while a menu or dialog of the item has the focus: it calls `findSuccessor` when it closes.
  if (document.activeElement?.contains(places.get(control)!.list)) findSuccessor(control)?.focus()
})

const itemsOf = (list: HTMLElement) =>
  Array.from(list.querySelectorAll(list.dataset.focusInPlace ?? ''))

/** Last one first, since items may differ in their first buttons. */
const buttonsOf = (place: Element) =>
  Array.from(place.querySelectorAll<HTMLElement>('button:not(:disabled)')).reverse()

const isInOrBehind = (control: Element) => (item: Element) =>
  item === control ||
  Boolean(item.compareDocumentPosition(control) & Node.DOCUMENT_POSITION_FOLLOWING)

/** Remembers the place of a focused control in its list. A control after an item belongs to that item. */
export function notePlace(control: HTMLElement): void {
  const list = control.closest<HTMLElement>(LIST)
  if (!list) return
  const items = itemsOf(list)
  const index = items.findLastIndex(isInOrBehind(control))
  const item = items[index]
  if (!item) return
  places.set(control, { list, item, index, buttonIndex: buttonsOf(item).indexOf(control) })
  lastControl = control
  removal.disconnect()
  removal.observe(list, { subtree: true, childList: true })
}

/**
 * Returns what gets the focus after a control was removed from its list, alone or with its item: the same button of
 * the item that is in its place now. In an empty list it is the last button, or the field.
 */
export function findSuccessor(control: Element): HTMLElement | null {
  const place = places.get(control)
  if (!place?.list.isConnected) return null
  const { list, item, index, buttonIndex } = place
  const items = itemsOf(list)
  const next = item.isConnected ? item : (items[index] ?? items.at(-1))
  const buttons = next ? buttonsOf(next) : []
  return buttons[buttonIndex] ?? buttons[0] ?? buttonsOf(list)[0] ?? list.querySelector('input')
}
