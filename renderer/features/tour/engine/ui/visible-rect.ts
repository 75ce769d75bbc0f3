/**
 * Works out how much of an element its ancestors let through, and scrolls only when some of it is
 * cut off. The rectangle starts as the element's own box in window coordinates and is narrowed on
 * the way up through each ancestor that can clip it. Which ancestors count depends on the CSS
 * position of the last box that counted, so the walk carries that position along. The window's
 * edges aren't part of the narrowing; they are checked separately before scrolling.
 */
export type Box = {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}

/**
 * Follows the tree as it is drawn: a slotted element goes to its slot first, and the top of a
 * shadow tree goes on to its host. Null ends the walk.
 */
const parentOf = (element: Element): Element | null => {
  const root = element.getRootNode()
  return (
    element.assignedSlot ?? element.parentElement ?? (root instanceof ShadowRoot ? root.host : null)
  )
}

/**
 * These styles make an element the containing block even for fixed descendants, which otherwise
 * escape their scrolling ancestors.
 */
const isPlaceForFixed = (style: CSSStyleDeclaration) =>
  [style.transform, style.perspective, style.filter].some(value => value && value !== 'none') ||
  /layout|paint|strict|content/.test(style.contain) ||
  /transform|perspective|filter/.test(style.willChange)

/** Whether an ancestor can clip what is positioned in this way. */
function isContainer(style: CSSStyleDeclaration, position: string): boolean {
  if (position !== 'absolute' && position !== 'fixed') return true
  return isPlaceForFixed(style) || (position === 'absolute' && style.position !== 'static')
}

const clips = (overflow: string) => overflow !== '' && overflow !== 'visible'

function clip(box: Box, ancestor: Element, style: CSSStyleDeclaration): Box {
  const isPaintContained = /paint|strict|content/.test(style.contain)
  const outer = ancestor.getBoundingClientRect()
  const left = outer.left + ancestor.clientLeft
  const top = outer.top + ancestor.clientTop
  // `clientWidth` leaves out borders and scrollbars, but is 0 for inline elements, so the outer
  // size stands in for it.
  const right = left + (ancestor.clientWidth || outer.width)
  const bottom = top + (ancestor.clientHeight || outer.height)
  // With edges at 100 and 300, a box from 250 to 400 becomes 250 to 300. One from 320 to 400
  // becomes 300 to 300: its width is 0, never negative.
  const within = (value: number, least: number, most: number) =>
    Math.min(Math.max(value, least), most)
  const isAcross = isPaintContained || clips(style.overflowX)
  const isDown = isPaintContained || clips(style.overflowY)
  return {
    left: isAcross ? within(box.left, left, right) : box.left,
    right: isAcross ? within(box.right, left, right) : box.right,
    top: isDown ? within(box.top, top, bottom) : box.top,
    bottom: isDown ? within(box.bottom, top, bottom) : box.bottom,
  }
}

/** The part of an element that its scrolling ancestors let through. */
export function computeVisibleRect(element: Element): Box {
  let box: Box = element.getBoundingClientRect()
  let { position } = getComputedStyle(element)
  for (
    let ancestor = parentOf(element);
    ancestor && ancestor !== document.body && ancestor !== document.documentElement;
    ancestor = parentOf(ancestor)
  ) {
    const style = getComputedStyle(ancestor)
    // A skipped ancestor leaves `position` as it is: an absolute box goes on looking for its own
    // containing block.
    if (!isContainer(style, position)) continue
    box = clip(box, ancestor, style)
    // Modal dialogs and open popovers are drawn in the top layer, where ancestors further up don't
    // clip them.
    if (ancestor.matches('dialog:modal, :popover-open')) break
    position = style.position
  }
  return box
}

function isInView(element: Element): boolean {
  const { left, top, right, bottom, width, height } = element.getBoundingClientRect()
  const seen = computeVisibleRect(element)
  const isInWindow = left >= 0 && top >= 0 && right <= innerWidth && bottom <= innerHeight
  return isInWindow && seen.right - seen.left >= width && seen.bottom - seen.top >= height
}

/** Scrolls only if a part of the element can't be seen. */
export function bringIntoView(
  element: Element,
  isSmooth: boolean,
  options: Pick<ScrollIntoViewOptions, 'block' | 'inline'> = {},
): void {
  if (isInView(element)) return
  const { parentElement: parent } = element
  const isScrolledByParent = parent !== null && parent.scrollHeight > parent.clientHeight
  // Centring something taller than the window would cut off its beginning, so it is aligned to its
  // top instead.
  const isTall = element.getBoundingClientRect().height > innerHeight
  element.scrollIntoView({
    behavior: isSmooth && !isScrolledByParent ? 'smooth' : 'auto',
    inline: options.inline ?? 'center',
    block: options.block ?? (isTall ? 'start' : 'center'),
  })
}
