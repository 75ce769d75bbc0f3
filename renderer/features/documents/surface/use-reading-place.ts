import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { usePane } from '@pages/workspace/pane'
import { type RefObject, useLayoutEffect, useRef } from 'react'
import { lastPlaceIn, type ReadingPlace, storeLastPlace } from './last-place'

const SETTLING_MS = 2000

/** By pane and document, for as long as the page lives. The last one outlives it. */
const places = new Map<string, ReadingPlace>()

/** Opens each document where it was left: one scroll container shows one document after another. */
export function useReadingPlace(
  documentKey: string,
  /** Another branch of the document has an editor of its own, with a caret of its own. */
  editorKey: string,
  handle: RefObject<EditorHandle | null>,
) {
  const key = `${usePane().paneId}:${documentKey}`
  const scroller = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the handle leads to another editor then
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
      if (editor && !editor.isDestroyed) place.caret = editor.state.selection.head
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
  }, [key, editorKey, handle])
  return { scroller, getCaret: () => places.get(key)?.caret }
}
