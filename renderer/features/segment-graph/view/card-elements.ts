/** Matches the element of a card; the attribute holds its position key. */
export const CARD_ELEMENT = '[data-layout-node]'

export const isInside = (target: EventTarget | null, selector: string) =>
  target instanceof Element && target.closest(selector) !== null
