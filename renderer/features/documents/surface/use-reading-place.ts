import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { usePane } from '@pages/workspace/pane'
import { type RefObject, useLayoutEffect, useRef } from 'react'
import { lastPlaceIn, type ReadingPlace, storeLastPlace } from './last-place'

const SETTLING_MS = 2000

/** By pane and document, for as long as the page lives. The last one outlives it. */
const places = new Map<string, ReadingPlace>()

/** Of each branch: the same place in another one may be in the middle of a sentence. */
const carets = new Map<string, number>()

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
    const place = places.get(key) ?? lastPlaceIn(key, editor) ?? { scrollTop: 0 }
    places.set(key, place)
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
      place.caret = editor.state.selection.head
      carets.set(caretKey, place.caret)
    }
    const store = () => {
      rememberCaret()
      if (editor) storeLastPlace(key, editor, place)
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
  return { scroller, getCaret: () => carets.get(caretKey) ?? places.get(key)?.caret }
}
