/** A list says with it which of its elements are the items, such as `data-focus-in-place="tbody tr"`. */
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
  // A menu or dialog of the item may still have the focus. It looks for the successor when it closes.
  if (document.activeElement?.contains(places.get(control)!.list)) findSuccessor(control)?.focus()
})

const itemsOf = (list: HTMLElement) =>
  Array.from(list.querySelectorAll(list.dataset.focusInPlace ?? ''))

/** From the last on: items may differ in the buttons before. */
const buttonsOf = (place: Element) =>
  Array.from(place.querySelectorAll<HTMLElement>('button:not(:disabled)')).reverse()

const isInOrBehind = (control: Element) => (item: Element) =>
  item === control ||
  Boolean(item.compareDocumentPosition(control) & Node.DOCUMENT_POSITION_FOLLOWING)

/** Notes where in its list the control is that has just got the focus. One behind an item belongs to it. */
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
 * What gets the focus for a control that has gone from its list, alone or with its item: the same button of the item
 * that is in its place now. After the last item it is the last button of the list, or its field.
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
