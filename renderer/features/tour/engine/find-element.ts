import type { ElementSource } from './types'

const DUMMY_ID = 'waymark-dummy-element'

/** Null while the element is not on the screen. */
export function findElement(source: ElementSource | undefined): Element | null {
  const found = typeof source === 'string' ? document.querySelector(source) : source
  const element = typeof found === 'function' ? found() : found
  return element?.isConnected && element.checkVisibility() ? element : null
}

/** Stands in the middle of the window for steps without an element. */
export function centreElement(): Element {
  const known = document.getElementById(DUMMY_ID)
  if (known) return known
  const dummy = document.createElement('div')
  dummy.id = DUMMY_ID
  document.body.append(dummy)
  return dummy
}

export const isCentreElement = (element: Element | undefined) => element?.id === DUMMY_ID

/** What hooks are told of an element. */
export const realElement = (element: Element | undefined) =>
  isCentreElement(element) ? undefined : element
