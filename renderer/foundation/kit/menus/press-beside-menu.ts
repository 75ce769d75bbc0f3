import type { ContextMenu } from '@base-ui/react/context-menu'
import type { Menu } from '@base-ui/react/menu'
import type { Popover } from '@base-ui/react/popover'
import type { Select } from '@base-ui/react/select'

type Details =
  | Menu.Root.ChangeEventDetails
  | ContextMenu.Root.ChangeEventDetails
  | Popover.Root.ChangeEventDetails
  | Select.Root.ChangeEventDetails
type OnOpenChange<D extends Details> = (isOpen: boolean, details: D) => void

/**
 * An open menu, list or modal popover puts an invisible layer over the page, so a click outside only closes it. If the
 * click was on a text or a field, this also focuses it and sets the caret.
 * @workaround @base-ui/react 1.9.0
 */
export const withPressBeside =
  <D extends Details>(onOpenChange?: OnOpenChange<D>): OnOpenChange<D> =>
  (isOpen, details) => {
    onOpenChange?.(isOpen, details)
    const cover = details.reason === 'outside-press' && details.event.target
    if (!(cover instanceof HTMLElement && cover.matches(PAGE_COVER))) return
    const goOnBelow = ({ clientX, clientY }: MouseEvent) => focusTextBelow(cover, clientX, clientY)
    // Menus close on mousedown, after which the browser would move the focus away again.
    if (details.event.type === 'click') goOnBelow(details.event as MouseEvent)
    else window.addEventListener('mouseup', goOnBelow, { once: true })
  }

/** The layer of Base UI. Menus that are not modal have none. */
const PAGE_COVER = '[role="presentation"][data-base-ui-inert]'

const TEXTS = 'input, textarea, [contenteditable]'

function focusTextBelow(cover: HTMLElement, x: number, y: number): void {
  cover.style.pointerEvents = 'none'
  const text = document.elementFromPoint(x, y)?.closest<HTMLElement>(TEXTS)
  const caret = document.caretRangeFromPoint(x, y)
  cover.style.pointerEvents = ''
  if (!text) return
  text.focus({ preventScroll: true })
  if (!text.isContentEditable || !caret) return
  getSelection()?.collapse(caret.startContainer, caret.startOffset)
  // The browser tells the editor only later. Until then a pane that gets the focus would draw its old caret again.
  document.dispatchEvent(new Event('selectionchange'))
}
