const MOVES = [
  'mousemove',
  'mouseenter',
  'mouseover',
  'mouseleave',
  'mouseout',
  'pointerout',
] as const

/**
 * In menus the focus follows the pointer, and a submenu closes when the pointer enters another item. While the field
 * of this submenu has the focus, this hides pointer moves from the menus, also those of a pointer that rests while the
 * writer comes back from another program. Returns a function that ends it.
 * @workaround @base-ui/react 1.9.0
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
