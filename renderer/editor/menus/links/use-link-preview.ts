import type { Editor, EditorEvents } from '@tiptap/core'
import { useEffect, useMemo, useState } from 'react'
import { useKeyInText } from '../use-key-in-text'
import { linkAt, linkAtCaret, type PlacedLink } from './preview-link'

export type OpenedLink = PlacedLink & {
  /** Opened by keyboard, so the focus moves into the preview. */
  readonly isFocused?: boolean
}

export type LinkSurfaceControl = ReturnType<typeof createSurfaceControl>

const OPEN_AFTER_MS = 400
const CLOSE_AFTER_MS = 200

/** The link under the pointer, that was clicked, or that Alt+Enter was pressed on. */
export function useLinkPreview(editor: Editor) {
  const [opened, setOpened] = useState<OpenedLink | null>(null)
  const surface = useMemo(() => createSurfaceControl(setOpened), [])

  useKeyInText(editor, 'Alt-Enter', () => {
    const link = linkAtCaret(editor)
    if (link) surface.show({ ...link, isFocused: true })
    return link !== null
  })
  useEffect(() => {
    const text = editor.view.dom
    const listening = new AbortController()
    const options = { capture: true, signal: listening.signal }
    const enter = ({ target, buttons }: PointerEvent) => {
      const link = buttons === 0 && linkAt(target)
      if (link) surface.showSoon(link)
    }
    const leave = ({ target }: PointerEvent) => linkAt(target) && surface.closeSoon()
    const press = (event: MouseEvent) => {
      const link = linkAt(event.target)
      if (!link) return
      event.preventDefault()
      event.stopPropagation()
      surface.show(link)
    }
    // closes the preview when the writer types
    const giveWay = ({ transaction }: EditorEvents['transaction']) => {
      if (transaction.docChanged && editor.isFocused) surface.close()
    }
    text.addEventListener('pointerover', enter, options)
    text.addEventListener('pointerout', leave, options)
    text.addEventListener('click', press, options)
    editor.on('transaction', giveWay)
    return () => {
      surface.stop()
      listening.abort()
      editor.off('transaction', giveWay)
    }
  }, [editor, surface])

  return { opened, surface }
}

/** Opens and closes the preview with delays, so that the pointer can pass over links, and can move into the preview. */
function createSurfaceControl(setOpened: (opened: OpenedLink | null) => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let shown: OpenedLink | null = null
  let isHeld = false
  const stop = () => clearTimeout(timer)
  const show = (next: OpenedLink | null) => {
    stop()
    if (next === shown) return
    shown = next
    isHeld = next?.isFocused ?? false
    setOpened(next)
  }
  return {
    stop,
    show,
    close: () => show(null),
    /** Keeps the preview open from now on, wherever the pointer is. */
    hold: () => {
      stop()
      isHeld = true
    },
    showSoon: (next: OpenedLink) => {
      stop()
      if (isHeld || next.element === shown?.element) return
      timer = setTimeout(() => show(next), OPEN_AFTER_MS)
    },
    closeSoon: () => {
      stop()
      if (!isHeld) timer = setTimeout(() => show(null), CLOSE_AFTER_MS)
    },
  }
}
