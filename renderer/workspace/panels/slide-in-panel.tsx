/*
 * Keeps a panel beyond the window's edge and asks its owner to open or close it; the owner holds
 * the open state. A resting pointer opens it through a delay, focus opens it at once, and either a
 * leaving pointer, focus elsewhere or Escape closes it. A shared flag keeps it open against the
 * pointer while a menu or a text field of the panel is in use.
 */
import {
  type FocusEvent,
  type KeyboardEvent,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useRef,
} from 'react'
import { useDelayedOpen } from './use-delayed-open'
import './slide-in-panel.css'

type SlideInPanelProps = {
  readonly side: 'left' | 'right'
  readonly width: number
  readonly open: boolean
  readonly onOpenChange: (isOpen: boolean) => void
  readonly children: ReactNode
}

/** Hidden beyond an edge of the window until the pointer rests there or the panel gets the focus. */
export function SlideInPanel({ side, width, open, onOpenChange, children }: SlideInPanelProps) {
  const panel = useRef<HTMLElement>(null)
  const { openAfterDelay, cancelDelayedOpen } = useDelayedOpen(open, () => onOpenChange(true))
  // A delay still running must end first, or it would open the panel again just after it was
  // closed.
  const show = (isOpen: boolean) => {
    cancelDelayedOpen()
    onOpenChange(isOpen)
  }
  // A menu of the panel lies outside it, and whoever types a name pushes the pointer away.
  const isHeldOpen = useRef(false)
  // React passes focus events up from a portal too, so the target can lie outside the panel's own
  // element. That, or a target one can write in, holds the panel open.
  const openForFocus = ({ currentTarget, target }: FocusEvent) => {
    isHeldOpen.current = !currentTarget.contains(target) || target.matches(':read-write')
    show(true)
  }
  // Listens on the window in the capture phase and so runs before React's handlers. When a menu
  // outside the panel gets the focus, this asks to close, and openForFocus then has the last word
  // and opens again.
  const closeWhenLeft = useEffectEvent(({ target }: Event) => {
    if (panel.current?.contains(target as Node)) return
    isHeldOpen.current = false
    show(false)
  })
  useEffect(() => {
    if (!open) return
    window.addEventListener('focusin', closeWhenLeft, true)
    return () => window.removeEventListener('focusin', closeWhenLeft, true)
  }, [open])
  const returnToText = ({ key, defaultPrevented, currentTarget, target }: KeyboardEvent) => {
    // Leaves alone an Escape that something inside has already handled, and one that came up from
    // a menu outside the panel's element.
    if (key !== 'Escape' || defaultPrevented || !currentTarget.contains(target as Node)) return
    show(false)
    // Without preventScroll the browser could move the text to bring the focused element into
    // view.
    document.querySelector<HTMLElement>('[data-zen] .tiptap')?.focus({ preventScroll: true })
  }
  return (
    <div className="slide-in" data-side={side} data-state={open ? 'open' : 'closed'}>
      {!open && (
        <div
          className="slide-in-strip"
          onPointerEnter={openAfterDelay}
          onPointerLeave={cancelDelayedOpen}
        />
      )}
      <aside
        ref={panel}
        className="slide-in-panel"
        style={{ width }}
        onPointerEnter={openAfterDelay}
        onPointerLeave={() => !isHeldOpen.current && show(false)}
        onFocusCapture={openForFocus}
        onKeyDown={returnToText}
      >
        {children}
      </aside>
    </div>
  )
}
