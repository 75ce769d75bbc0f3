import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { usePane } from '@pages/workspace/pane'
import { type RefObject, useLayoutEffect, useRef } from 'react'
import { type Caret, caretOf, lastPlaceIn, storeLastPlace } from './last-place'

const SETTLING_MS = 2000

/** By pane and document, for as long as the page lives. The last one outlives it. */
const places = new Map<string, { scrollTop: number }>()

/** Of each branch, and the last one of each document for a branch that has none yet. */
const carets = new Map<string, Caret>()

/** Opens each document where it was left: one scroll container shows one document after another. */
export function useReadingPlace(
  documentKey: string,
  /** Another branch of the document has an editor of its own. */
  editorKey: string,
  handle: RefObject<EditorHandle | null>,
) {
  const { paneId } = usePane()
  const key = `${paneId}:${documentKey}`
  const caretKey = `${paneId}:${editorKey}`
  const scroller = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const element = scroller.current
    if (!element) return
    const editor = handle.current?.getEditor()
    const last = places.has(key) ? undefined : lastPlaceIn(key, editor)
    const place = places.get(key) ?? { scrollTop: last?.scrollTop ?? 0 }
    places.set(key, place)
    if (last) carets.set(key, last.caret)
    element.scrollTop = place.scrollTop
    // The tags below the title come a moment later; scroll anchoring would add their height again.
    element.style.overflowAnchor = 'none'
    const anchorAgain = setTimeout(
      () => element.style.removeProperty('overflow-anchor'),
      SETTLING_MS,
    )
    const remember = () => {
      place.scrollTop = element.scrollTop
    }
    const rememberCaret = () => {
      if (!editor || editor.isDestroyed) return
      for (const each of [key, caretKey]) carets.set(each, caretOf(editor))
    }
    const store = () => {
      if (editor) storeLastPlace({ key, scrollTop: place.scrollTop, caret: caretOf(editor) })
    }
    element.addEventListener('scroll', remember, { passive: true })
    window.addEventListener('pagehide', store)
    return () => {
      clearTimeout(anchorAgain)
      element.removeEventListener('scroll', remember)
      window.removeEventListener('pagehide', store)
      rememberCaret()
    }
  }, [key, caretKey, handle])
  return { scroller, getCaret: () => carets.get(caretKey) ?? carets.get(key) }
}
