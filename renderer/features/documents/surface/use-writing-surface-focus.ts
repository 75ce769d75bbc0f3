import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { isMac } from '@pages/foundation/format/shortcuts'
import { usePane } from '@pages/workspace/pane'
import { isForText, PAGE } from '@pages/workspace/typed-ahead'
import { OPEN_POPUP } from '@pages/workspace/writer-place'
import { type KeyboardEvent, type MouseEvent, type RefObject, useEffect, useRef } from 'react'

/** Menus and dialogs stand outside. */
const SCREEN = '.document-screen'

const isEditable = (target: EventTarget) =>
  target instanceof HTMLElement &&
  (target.isContentEditable || target.matches('input, textarea, select'))

const isSelectAll = ({ key, ctrlKey, metaKey, altKey, shiftKey }: KeyboardEvent) =>
  key.toLowerCase() === 'a' && (isMac() ? metaKey : ctrlKey) && !altKey && !shiftKey

/** Makes the empty page around a text behave like the text. */
export function useWritingSurfaceFocus(handle: RefObject<EditorHandle | null>, enabled = true) {
  const { isActive } = usePane()
  // the press itself can make the pane active
  const pressed = useRef<EventTarget>(null)
  useEffect(() => {
    const onMouseDown = ({ target }: globalThis.MouseEvent) => {
      const button = target instanceof Element && target.closest('button')
      if (button) pressed.current = button
    }
    const onKeyDown = (event: globalThis.KeyboardEvent) => {
      const { target } = event
      // whoever has gone on elsewhere and comes to a button by keyboard presses it with a space
      const isElsewhere = target !== pressed.current
      if (isElsewhere && target instanceof Element && target.closest(SCREEN)) pressed.current = null
      const isSpace = event.key === ' ' && !isElsewhere
      if (isSpace || isForText(event)) leadIntoText(event, handle.current, isActive)
    }
    const listeners = new AbortController()
    const { signal } = listeners
    window.addEventListener('mousedown', onMouseDown, { capture: true, signal })
    // after those that keep letters for a field on its way
    window.addEventListener('keydown', onKeyDown, { signal })
    return () => listeners.abort()
  }, [handle, isActive])
  return {
    /** A click beside the text leaves the caret where it is. */
    focusWritingSurface: ({ target }: MouseEvent<HTMLElement>) => {
      const editor = handle.current?.getEditor()
      if (!enabled || !editor || !getSelection()?.isCollapsed) return
      const text = editor.view.dom
      const isBeside = target instanceof Element && target !== text && target.contains(text)
      if (isBeside) editor.commands.focus(null, { scrollIntoView: false })
    },
    selectAllFromSurface: (event: KeyboardEvent<HTMLElement>) => {
      if (!enabled || !isSelectAll(event) || isEditable(event.target)) return
      event.preventDefault()
      event.stopPropagation()
      handle.current?.getEditor()?.chain().focus().selectAll().run()
    },
  }
}

/** A menu or dialog of the page leaves the focus on its button. The words typed next are meant for the text. */
function leadIntoText(
  { target, defaultPrevented }: globalThis.KeyboardEvent,
  handle: EditorHandle | null,
  isActive: boolean,
): void {
  const editor = handle?.getEditor()
  if (!editor?.isEditable || defaultPrevented || !(target instanceof HTMLElement)) return
  const isOfPage =
    target instanceof HTMLButtonElement &&
    !target.closest('aside') &&
    target.closest(SCREEN)?.contains(editor.view.dom)
  if (isOfPage || (isActive && isLeftBehind(target))) editor.view.focus()
}

/** A click on an empty place of the window leaves the focus there, or nowhere. */
const EMPTY_PLACE = `${PAGE}, :is(div, h2)[tabindex="-1"]:not([role])`

/** A notice that was pressed takes the focus with it when it goes, as does a dialog whose button is gone. */
const isLeftBehind = (target: HTMLElement) =>
  target.matches(`${EMPTY_PLACE}, .toast, .toast *`) && !document.querySelector(OPEN_POPUP)
