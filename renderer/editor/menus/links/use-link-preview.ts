import type { Editor } from '@tiptap/core'
import { NodeSelection } from '@tiptap/pm/state'
import { useEffect, useMemo, useState } from 'react'
import { classifyPreviewLink, findPreviewLink, type PreviewLink } from './preview-link'

export type OpenedLink = {
  readonly link: PreviewLink
  readonly element: HTMLElement
  /** Opened by the keyboard, which has to reach what is offered. */
  readonly isFocused: boolean
}

const OPEN_AFTER_MS = 400
const CLOSE_AFTER_MS = 200

/** The link that the pointer rests on, that was pressed, or that Alt+Enter was meant for. */
export function useLinkPreview(editor: Editor) {
  const [opened, setOpened] = useState<OpenedLink | null>(null)
  const surface = useMemo(() => createSurfaceTimer(setOpened), [])

  useEffect(() => {
    const text = editor.view.dom
    const linkAt = (target: EventTarget | null, isFocused = false): OpenedLink | null => {
      const element = findPreviewLink(target)
      const link = element && classifyPreviewLink(element)
      return element && link ? { link, element, isFocused } : null
    }
    const openAtOnce = (next: OpenedLink | null, event: Event) => {
      if (!next) return
      event.preventDefault()
      event.stopPropagation()
      surface.show(next)
    }
    const handlers = {
      pointerover: ({ target }: Event) => surface.showSoon(linkAt(target)),
      pointerout: ({ target }: Event) => findPreviewLink(target) && surface.closeSoon(),
      click: (event: Event) => openAtOnce(linkAt(event.target), event),
      keydown: (event: Event) => {
        const { altKey, key } = event as KeyboardEvent
        if (altKey && key === 'Enter') openAtOnce(linkAt(elementAtCaret(editor), true), event)
      },
    }
    for (const [type, handle] of Object.entries(handlers)) text.addEventListener(type, handle, true)
    return () => {
      surface.stop()
      for (const [type, handle] of Object.entries(handlers)) {
        text.removeEventListener(type, handle, true)
      }
    }
  }, [editor, surface])

  return { opened, ...surface }
}

/** The pointer may pass over a link, and may leave it for what has opened below. */
function createSurfaceTimer(setOpened: (opened: OpenedLink | null) => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let shown: OpenedLink | null = null
  const stop = () => clearTimeout(timer)
  const show = (next: OpenedLink | null) => {
    stop()
    shown = next
    setOpened(next)
  }
  return {
    stop,
    show,
    close: () => show(null),
    showSoon: (next: OpenedLink | null) => {
      if (!next) return
      stop()
      if (next.element !== shown?.element) timer = setTimeout(() => show(next), OPEN_AFTER_MS)
    },
    closeSoon: () => {
      stop()
      timer = setTimeout(() => show(null), CLOSE_AFTER_MS)
    },
  }
}

function elementAtCaret({ state: { selection }, view }: Editor): globalThis.Node | null {
  return selection instanceof NodeSelection
    ? view.nodeDOM(selection.from)
    : view.domAtPos(selection.from).node
}
