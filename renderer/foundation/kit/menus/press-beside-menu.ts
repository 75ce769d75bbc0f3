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
    const cover = details.reason === 'outside-press' && details.event.target
    if (!(cover instanceof HTMLElement && cover.matches(PAGE_COVER))) return
    const goOnBelow = ({ clientX, clientY }: MouseEvent) => focusTextBelow(cover, clientX, clientY)
    // Until then the browser would move the focus off again.
    window.addEventListener('mouseup', goOnBelow, { once: true })
  }

/** Base UI's; a menu that is not modal has none. */
const PAGE_COVER = '[role="presentation"][data-base-ui-inert]'

const TEXTS = 'input, textarea, [contenteditable]'

function focusTextBelow(cover: HTMLElement, x: number, y: number): void {
  cover.style.pointerEvents = 'none'
  const text = document.elementFromPoint(x, y)?.closest<HTMLElement>(TEXTS)
  const caret = document.caretRangeFromPoint(x, y)
  cover.style.pointerEvents = ''
  if (!text) return
  text.focus({ preventScroll: true })
  if (text.isContentEditable && caret)
    getSelection()?.collapse(caret.startContainer, caret.startOffset)
}
