import type { ContextMenu } from '@base-ui/react/context-menu'
import type { Menu } from '@base-ui/react/menu'

type Details = Menu.Root.ChangeEventDetails | ContextMenu.Root.ChangeEventDetails
type OnOpenChange<D extends Details> = (isOpen: boolean, details: D) => void

/**
 * An open menu covers the page, so a press beside it only closes it. A writer who presses a text goes on
 * typing there: it gets the focus and the caret as well.
 */
export const withPressBeside =
  <D extends Details>(onOpenChange?: OnOpenChange<D>): OnOpenChange<D> =>
  (isOpen, details) => {
    onOpenChange?.(isOpen, details)
    const { reason, event } = details
    if (reason !== 'outside-press' || !(event instanceof MouseEvent)) return
    const cover = event.target
    // Until then the browser would move the focus off again.
    window.addEventListener(
      'mouseup',
      ({ clientX, clientY }) => focusTextBelow(cover, clientX, clientY),
      {
        once: true,
      },
    )
  }

function focusTextBelow(cover: EventTarget | null, x: number, y: number): void {
  if (!(cover instanceof HTMLElement)) return
  cover.style.pointerEvents = 'none'
  const text = document
    .elementFromPoint(x, y)
    ?.closest<HTMLElement>('input, textarea, [contenteditable]')
  const caret = document.caretRangeFromPoint(x, y)
  cover.style.pointerEvents = ''
  if (!text || text === document.activeElement) return
  text.focus({ preventScroll: true })
  if (text.isContentEditable && caret)
    getSelection()?.collapse(caret.startContainer, caret.startOffset)
}
