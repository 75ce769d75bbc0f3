import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { entryOf, onSaveChange } from '@pages/foundation/saves/save-entries'
import { type PaneId, usePane } from '@pages/workspace/pane'
import { splitOf } from '@pages/workspace/tabs/normalize-tabs'
import { activeTabAtom } from '@pages/workspace/tabs/tab-store'
import { parseJson } from '@shared/utils/parse-json'
import { useStore } from 'jotai'
import { type RefObject, useLayoutEffect, useRef } from 'react'
import { caretOf, type Place, scrollToBlock, topBlockOf } from './last-place'

const STORAGE_KEY = 'readingPlaces'
const STORED_DOCUMENTS = 100

type PlacesByPane = ReadonlyMap<PaneId, Place>

/** By document, the last one at the end. The pane that had the focus last is the last one. */
const places = new Map<string, PlacesByPane>(
  ((parseJson(localStorage.getItem(STORAGE_KEY)) ?? []) as [string, [PaneId, Place][]][]).map(
    ([documentKey, panes]) => [documentKey, new Map(panes)],
  ),
)

function storePlaces(): void {
  const last = [...places].slice(-STORED_DOCUMENTS)
  const stored = last.map(([documentKey, panes]) => [documentKey, [...panes]])
  localStorage.setItem(STORAGE_KEY, JSON.stringify(stored))
}

/** Restores the scroll position of each document, since one scroll container shows all of them in turn. */
export function useReadingPlace(
  documentKey: string,
  /** Another branch of the document has an editor of its own. */
  editorKey: string,
  saveKey: string,
  handle: RefObject<EditorHandle | null>,
  zoom: number,
) {
  const { paneId } = usePane()
  const tabs = useStore()
  const scroller = useRef<HTMLDivElement>(null)
  const shown = useRef<{ readonly editorKey: string; readonly place: Place }>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the browser keeps no lines in view when the zoom changes
  useLayoutEffect(() => {
    const element = scroller.current
    if (!element) return
    const editor = handle.current?.getEditor()
    // only a text that both panes show has a place in each
    const placesBeside = () => {
      const split = splitOf(tabs.get(activeTabAtom))
      return split && split.left.url === split.right.url ? places.get(documentKey) : undefined
    }
    const own = shown.current?.editorKey === editorKey ? shown.current.place : undefined
    const lastLeft = [...(places.get(documentKey)?.values() ?? [])].at(-1)
    const known = own ?? placesBeside()?.get(paneId) ?? lastLeft
    const place: Place = {
      topBlock: known?.topBlock,
      caret: known?.caret,
      carets: { ...known?.carets },
    }
    const keepPlace = () => {
      const beside = [...(placesBeside() ?? [])].filter(([id]) => id !== paneId)
      places.delete(documentKey)
      places.set(documentKey, new Map([...beside, [paneId, place]]))
    }
    keepPlace()
    shown.current = { editorKey, place }
    let shownWidth: number | undefined
    const show = () => {
      if (editor && !editor.isDestroyed && place.topBlock) {
        scrollToBlock(editor, element, place.topBlock)
      }
    }
    element.scrollTop = 0
    // until it is drawn, pictures above the place that was found may not move it
    element.style.overflowAnchor = 'none'
    show()
    const firstTop = element.scrollTop
    const hasNewWidth = () => element.clientWidth !== shownWidth
    const remember = () => {
      // other lines in view only because all have moved
      if (hasNewWidth()) return
      if (editor && !editor.isDestroyed) {
        // at the very top, the banner above the text is in view, too
        const isAtTop = element.scrollTop === 0
        place.topBlock = isAtTop ? undefined : (topBlockOf(editor, element) ?? place.topBlock)
      }
    }
    const rememberCaret = () => {
      if (!editor || editor.isDestroyed) return
      place.caret = caretOf(editor)
      place.carets[editorKey] = place.caret
    }
    const store = () => {
      rememberCaret()
      storePlaces()
    }
    // what is in view comes back, and not what was beside it before
    const close = () => {
      keepPlace()
      store()
    }
    // with the text, so that a crash takes neither back without the other
    const stopStoring = onSaveChange(saveKey, () => {
      if (entryOf(saveKey)?.status === 'saving') store()
    })
    element.addEventListener('scroll', remember, { passive: true })
    // for the other pane, where the text may be opened next
    element.addEventListener('focusout', rememberCaret)
    element.addEventListener('focusin', keepPlace)
    // it is as wide as the window and the panels beside it leave it
    const sizes = new ResizeObserver(() => {
      if (!hasNewWidth()) return
      // pictures are drawn only now, and a request may have led elsewhere before
      const isThere = shownWidth !== undefined || element.scrollTop === firstTop
      shownWidth = element.clientWidth
      element.style.overflowAnchor = ''
      if (isThere) show()
      else remember()
    })
    sizes.observe(element)
    window.addEventListener('pagehide', close)
    return () => {
      stopStoring()
      element.removeEventListener('scroll', remember)
      element.removeEventListener('focusout', rememberCaret)
      element.removeEventListener('focusin', keepPlace)
      sizes.disconnect()
      window.removeEventListener('pagehide', close)
      rememberCaret()
    }
  }, [documentKey, paneId, editorKey, saveKey, handle, zoom])
  const getCaret = () => {
    const place = places.get(documentKey)?.get(paneId)
    return place?.carets[editorKey] ?? place?.caret
  }
  return { scroller, getCaret }
}
