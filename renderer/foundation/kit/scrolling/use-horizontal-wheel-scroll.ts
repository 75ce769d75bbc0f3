/** Whether an element under the pointer scrolls vertically. */
function isScrolledByWheel(element: Element) {
  const { overflowY } = getComputedStyle(element)
  return (
    element.scrollHeight > element.clientHeight + 1 &&
    (overflowY === 'auto' || overflowY === 'scroll')
  )
}

function* ancestorsWithin(strip: HTMLElement, target: EventTarget | null) {
  let element = target instanceof Element ? target : null
  while (element && strip.contains(element)) {
    yield element
    element = element.parentElement
  }
}

function scrollSideways(event: WheelEvent) {
  const strip = event.currentTarget as HTMLElement
  const isSystems = event.shiftKey || event.ctrlKey || event.metaKey || event.deltaX !== 0
  if (isSystems || event.deltaY === 0 || strip.scrollWidth <= strip.clientWidth) return
  for (const element of ancestorsWithin(strip, event.target)) {
    if (isScrolledByWheel(element)) return
  }
  event.preventDefault()
  strip.scrollLeft += event.deltaY
}

function attach(strip: HTMLElement | null) {
  if (!strip) return
  // React's wheel listener is passive, and couldn't keep the page from scrolling
  strip.addEventListener('wheel', scrollSideways, { passive: false })
  return () => strip.removeEventListener('wheel', scrollSideways)
}

/** Lets a plain mouse wheel scroll a horizontal strip; serves as the strip's `ref`. */
export const useHorizontalWheelScroll = () => attach
