import { Popover, PopoverContent } from '@pages/foundation/kit/popups/popover'
import type { Editor } from '@tiptap/core'
import type { EditorState } from '@tiptap/pm/state'
import { useEditorState } from '@tiptap/react'
import { type ReactNode, useCallback, useEffect, useMemo, useState } from 'react'
import { flushSync } from 'react-dom'
import { scrollerOf } from '../host/scroller'
import { useKeyInText } from './use-key-in-text'
import './menus.css'

type BubbleMenuHostProps<Place> = {
  readonly editor: Editor
  /**
   * Returns what the menu is about, as a value that is cheap to compare; null to hide it. Called after each
   * transaction.
   */
  readonly getPlace: (state: EditorState) => Place | null
  readonly getRect: (editor: Editor, place: Place) => DOMRect
  readonly getSide?: (state: EditorState) => 'top' | 'bottom'
  /** Pixels to keep free below the menu's target, covering its end if necessary. */
  readonly roomBelow?: number
  /** Delays the menu while the selection may still change. */
  readonly isHeldBack?: boolean
  readonly onClosed?: () => void
  readonly children: ReactNode
}

/** A toolbar that floats over a place in the text, and follows it. */
export function BubbleMenuHost<Place>({
  editor,
  getPlace,
  getRect,
  getSide = () => 'top',
  roomBelow = 0,
  isHeldBack = false,
  onClosed,
  children,
}: BubbleMenuHostProps<Place>) {
  const select = useCallback(
    ({ editor }: { readonly editor: Editor }) => getPlace(editor.state),
    [getPlace],
  )
  const place = useEditorState({ editor, selector: select })
  const [lastPlace, setLastPlace] = useState(place)
  const [dismissed, setDismissed] = useState<Place | null>(null)
  const [content, setContent] = useState<HTMLElement | null>(null)
  const hasOpenPopup = useHasOpenPopup(content)
  useWayBack(editor, content)
  if (place !== null && place !== lastPlace) setLastPlace(place)
  // Escape hides the menu until it is about another place, the writer clicks into the text, or Alt+F10 asks for it. In
  // the latter case the menu must be rendered before the key event is handled further.
  if (dismissed !== null && place !== dismissed) setDismissed(null)
  useEffect(() => {
    const text = editor.view.dom
    const forget = () => setDismissed(null)
    text.addEventListener('click', forget)
    return () => text.removeEventListener('click', forget)
  }, [editor])
  useKeyInText(editor, 'Alt-F10', () => {
    if (dismissed !== null) flushSync(() => setDismissed(null))
    return false
  })

  const anchor = useMemo(
    () => ({
      contextElement: editor.view.dom,
      getBoundingClientRect: () =>
        lastPlace === null
          ? new DOMRect()
          : visiblePartOf(editor, getRect(editor, lastPlace), roomBelow),
    }),
    [editor, lastPlace, getRect, roomBelow],
  )
  // above the first visible line it would cover the page's top bar, so it goes below
  const belowTopBar = useMemo(
    () => (lastPlace === null ? 0 : { top: rectOfPage(editor)?.top, left: 8, right: 8, bottom: 8 }),
    [editor, lastPlace],
  )
  return (
    <Popover
      open={hasOpenPopup || (!isHeldBack && place !== null && place !== dismissed)}
      onOpenChange={(_, { reason }) => reason === 'escape-key' && setDismissed(place)}
      onOpenChangeComplete={isOpen => !isOpen && onClosed?.()}
    >
      <PopoverContent
        ref={setContent}
        variant="editor"
        role="presentation"
        anchor={anchor}
        side={getSide(editor.state)}
        sideOffset={8}
        collisionPadding={belowTopBar}
        hideWhenDetached
        initialFocus={false}
      >
        {children}
      </PopoverContent>
    </Popover>
  )
}

const rectOfPage = ({ view }: Editor) => scrollerOf(view.dom)?.getBoundingClientRect()

/** A toolbar and the gap below it. */
const TOOLBAR_ROOM = 52

/**
 * For a tall target whose start is scrolled out, the toolbar stays at the top of the page. It would hide a low one,
 * such as a title in large type, and take the third click on it.
 */
function visiblePartOf(editor: Editor, place: DOMRect, roomBelow: number): DOMRect {
  const page = rectOfPage(editor)
  if (!page) return place
  const isLow = place.height < 2 * TOOLBAR_ROOM
  const top = isLow ? place.top : Math.max(place.top, page.top + TOOLBAR_ROOM)
  // a selection that fills the page would leave no room for the menu
  const bottom = Math.min(place.bottom, page.bottom, Math.max(top + 24, page.bottom - roomBelow))
  return top < bottom ? new DOMRect(place.left, top, place.width, bottom - top) : place
}

/**
 * Moves the focus from the popover's focus guards back to the text. The guards expect a trigger button, which it
 * doesn't have.
 * @workaround @base-ui/react 1.9.0
 */
function useWayBack(editor: Editor, content: HTMLElement | null): void {
  useEffect(() => {
    const place = content?.parentElement
    const returnToText = ({ target }: FocusEvent) => {
      const isGuard = (target as HTMLElement).hasAttribute('data-base-ui-focus-guard')
      if (isGuard) editor.commands.focus()
    }
    place?.addEventListener('focusin', returnToText)
    return () => place?.removeEventListener('focusin', returnToText)
  }, [editor, content])
}

/** Keeps the menu while a popup that it has opened is open, even if the selection changes. Tooltips don't count. */
function useHasOpenPopup(content: HTMLElement | null): boolean {
  const [isOpen, setOpen] = useState(false)
  useEffect(() => {
    if (!content) return setOpen(false)
    const look = () => setOpen(content.querySelector('[aria-expanded="true"]') !== null)
    const observer = new MutationObserver(look)
    observer.observe(content, {
      subtree: true,
      childList: true,
      attributeFilter: ['aria-expanded'],
    })
    return () => observer.disconnect()
  }, [content])
  return isOpen
}
