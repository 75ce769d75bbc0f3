const MOVES = ['mousemove', 'mouseenter', 'mouseleave', 'mouseout', 'pointerout'] as const

/**
 * The focus of menus follows the pointer, and a submenu closes when that comes to another entry. While somebody
 * writes in the field of this submenu, nothing around it hears of mere movement. Returns a function that ends this.
 */
export function keepOpenWhileWriting(submenu: HTMLElement | null): (() => void) | undefined {
  if (!submenu) return
  const isWriting = () =>
    submenu.matches('[data-writing]') &&
    submenu.contains(document.activeElement) &&
    document.activeElement?.matches('input, textarea')
  const isInside = (place: EventTarget | null) => place instanceof Node && submenu.contains(place)
  const onMove = (event: MouseEvent) => {
    const leaves = /out|leave/.test(event.type) && !isInside(event.relatedTarget)
    if ((leaves || !isInside(event.target)) && isWriting()) event.stopPropagation()
  }
  const listeners = new AbortController()
  const options = { capture: true, signal: listeners.signal }
  for (const type of MOVES) window.addEventListener(type, onMove, options)
  return () => listeners.abort()
}
