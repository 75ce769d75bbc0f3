/*
 * Adds an arrow to the page that follows pointer events and shrinks briefly at each press. The
 * callback runs inside the page, so everything it uses must be defined within it. It lasts as long
 * as the document, so it has to be called again after a page load.
 */
import type { Page } from 'playwright-core'

/** Draws the pointer, which a recording of the page does not hold, and a ring where it is pressed. */
export const showPointer = (page: Page) =>
  page.evaluate(() => {
    const arrow = `<svg width="22" height="28" viewBox="0 0 22 28"><path d="M2 2v20l5-4.6 3.4 7.8 3.6-1.6-3.4-7.6H18z" fill="#fff" stroke="#222" stroke-width="1.6" stroke-linejoin="round"/></svg>`
    const pointer = document.createElement('div')
    // A popover sits in the top layer, above any z-index; `manual` keeps clicks and Escape from
    // closing it.
    pointer.popover = 'manual'
    pointer.setAttribute('aria-hidden', 'true')
    pointer.innerHTML = arrow
    // Clears the browser's own popover look and pins the box to the top left corner, from which
    // `place` counts. Without `pointerEvents: 'none'` the arrow itself would take the clicks.
    Object.assign(pointer.style, {
      position: 'fixed',
      inset: '0 auto auto 0',
      margin: '0',
      padding: '0',
      border: '0',
      background: 'none',
      overflow: 'visible',
      pointerEvents: 'none',
      filter: 'drop-shadow(0 1px 2px rgb(0 0 0 / 0.4))',
    })
    document.documentElement.append(pointer)
    pointer.showPopover()
    const place = ({ clientX, clientY }: PointerEvent) => {
      // The arrow's tip is at 2, 2 in the drawing, so a pointer at 100, 50 moves the box to 98,
      // 48.
      pointer.style.transform = `translate(${clientX - 2}px, ${clientY - 2}px)`
    }
    // a dialog that opens later would cover it
    const rise = () => {
      // Showing it anew puts it last in the top layer, and so on top.
      pointer.hidePopover()
      pointer.showPopover()
    }
    const ring = () => {
      rise()
      // Scales the drawing inside, since the outer element's transform holds the position.
      pointer.firstElementChild?.animate(
        [{ transform: 'scale(1)' }, { transform: 'scale(0.8)' }, { transform: 'scale(1)' }],
        { duration: 220 },
      )
    }
    // Capturing on the window sees the events even if an element stops them further down.
    addEventListener('pointermove', place, { capture: true, passive: true })
    addEventListener('pointerdown', ring, { capture: true, passive: true })
    // Watches only direct children of the body. The pointer hangs on the root element, so adding
    // it does not trigger this.
    new MutationObserver(rise).observe(document.body, { childList: true })
  })
