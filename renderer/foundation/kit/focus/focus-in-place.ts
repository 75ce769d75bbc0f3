/** The attribute's value is the selector of the list's items, such as `data-focus-in-place="tbody tr"`. */
const LIST = '[data-focus-in-place]'

type Place = {
  readonly list: HTMLElement
  /** Its item, then those after it, then those before it from the nearest on. */
  readonly items: readonly Element[]
  /** Which button of the item it is, counted from the last; -1 for anything else. */
  readonly buttonIndex: number
}

const places = new WeakMap<Element, Place>()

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
  const all = Array.from(list.querySelectorAll(list.dataset.focusInPlace ?? ''))
  const index = all.findLastIndex(isInOrBehind(control))
  const item = all[index]
  if (!item) return
  const items = [...all.slice(index), ...all.slice(0, index).reverse()]
  places.set(control, { list, items, buttonIndex: buttonsOf(item).indexOf(control) })
}

/**
 * Returns what gets the focus after a control was removed from its list, alone or with its item: the item that is in
 * its place now, or the same button of it. In an empty list it is the last button, or the field.
 */
export function findSuccessor(control: Element): HTMLElement | null {
  const place = places.get(control)
  if (!place?.list.isConnected) return null
  const { list, items, buttonIndex } = place
  const next = items.find(item => list.contains(item))
  // a row takes the focus after the field for its name, too
  const isRow = control === items[0] || (buttonIndex < 0 && next?.matches('[tabindex]'))
  if (isRow && next instanceof HTMLElement) return next
  const buttons = next ? buttonsOf(next) : []
  return buttons[buttonIndex] ?? buttons[0] ?? buttonsOf(list)[0] ?? list.querySelector('input')
}
