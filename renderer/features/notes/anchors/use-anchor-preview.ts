import { linkAtCaret } from '@pages/editor/menus/links/preview-link'
import type { NoteEditorAnchor } from '@shared/planning/note-record'
import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { findAnchorAt, findAnchorAtCaret } from './anchor-marks'

const OPEN_DELAY_MS = 350
const CLOSE_DELAY_MS = 200

export type AnchorPreview = {
  readonly anchorId: number
  /** The marked element that the pointer was on. */
  readonly element?: Element
  /** "new" is editing a note that is discarded when it stays empty. */
  readonly mode: 'hover' | 'pinned' | 'editing' | 'new'
}

/** Which anchored note is previewed: one that is hovered for a moment, was clicked, or that Alt+Enter was meant for. */
export function useAnchorPreview(editor: Editor, anchors: readonly NoteEditorAnchor[]) {
  const [preview, setPreview] = useState<AnchorPreview | null>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)

  const stay = () => clearTimeout(timer.current)
  const show = (next: AnchorPreview | null) => {
    stay()
    setPreview(next)
  }
  const showLater = (next: AnchorPreview | null, delay: number) => {
    stay()
    // asked only then: a new note marks the words under the pointer, which hovers over them before its preview is there
    timer.current = setTimeout(setPreview, delay, (now: AnchorPreview | null) =>
      now && now.mode !== 'hover' ? now : next,
    )
  }
  const leave = () => showLater(null, CLOSE_DELAY_MS)

  const handle = useEffectEvent((event: Event) => {
    if (event.type === 'keydown') return show(null)
    const found = findAnchorAt(event.target, anchors)
    if (!found) return
    const at = { anchorId: found.anchor.id, element: found.element }
    if (event.type === 'pointerout') leave()
    else if ((event as PointerEvent).buttons !== 0 || !document.getSelection()?.isCollapsed) stay()
    else if (event.type === 'click') show({ ...at, mode: 'pinned' })
    else if (preview?.anchorId === at.anchorId) stay()
    else showLater({ ...at, mode: 'hover' }, OPEN_DELAY_MS)
  })
  const openAtCaret = useEffectEvent((event: KeyboardEvent) => {
    const isMeant = event.altKey && event.key === 'Enter' && event.target === editor.view.dom
    const found = isMeant && !linkAtCaret(editor) && findAnchorAtCaret(editor, anchors)
    if (!found) return
    event.preventDefault()
    event.stopImmediatePropagation()
    show({ anchorId: found.anchor.id, element: found.element, mode: 'editing' })
  })
  useEffect(() => {
    const listening = new AbortController()
    // captured before the editor, where the block menu handles this key
    window.addEventListener('keydown', event => openAtCaret(event), {
      capture: true,
      signal: listening.signal,
    })
    for (const type of ['pointerover', 'pointerout', 'click', 'keydown']) {
      editor.view.dom.addEventListener(type, event => handle(event), { signal: listening.signal })
    }
    return () => {
      listening.abort()
      clearTimeout(timer.current)
    }
  }, [editor])

  return { preview, show, stay, leave }
}
