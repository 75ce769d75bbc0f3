import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { entryOf, onSaveChange } from '@pages/foundation/saves/save-entries'
import { type PaneId, usePane } from '@pages/workspace/pane'
import { splitOf } from '@pages/workspace/tabs/normalize-tabs'
import { activeTabAtom } from '@pages/workspace/tabs/tab-store'
import { useStore } from 'jotai'
import { type RefObject, useEffectEvent, useLayoutEffect, useRef } from 'react'
import {
  type Caret,
  caretOf,
  type LastPlace,
  lastPlaceIn,
  scrollToBlock,
  storeLastPlace,
  storePlaceAtClosing,
  type TopBlock,
  topBlockOf,
} from './last-place'

type Place = {
  topBlock: TopBlock | undefined
  /** The last caret, for a branch without one. */
  caret: Caret | undefined
  readonly carets: Map<string, Caret>
}

/** By document and pane, until the page reloads. The pane that had the focus last is the last one. */
const places = new Map<string, ReadonlyMap<PaneId, Place>>()

/** Restores the scroll position of each document, since one scroll container shows all of them in turn. */
export function useReadingPlace(
  documentKey: string,
  /** Another branch of the document has an editor of its own. */
  editorKey: string,
  saveKey: string,
  handle: RefObject<EditorHandle | null>,
  zoom: number,
) {
  const { paneId, isActive } = usePane()
  const tabs = useStore()
  const scroller = useRef<HTMLDivElement>(null)
  const shown = useRef<{ readonly editorKey: string; readonly place: Place }>(null)
  const storeAtClosing = useEffectEvent((last: LastPlace) => storePlaceAtClosing(last, isActive))
  const storeAtSave = useEffectEvent((last: LastPlace) => isActive && storeLastPlace(last))
  // biome-ignore lint/correctness/useExhaustiveDependencies: the browser keeps no lines in view when the zoom changes
  useLayoutEffect(() => {
    const element = scroller.current
    if (!element) return
    const editor = handle.current?.getEditor()
    const key = `${paneId}:${documentKey}`
    // only a text that both panes show has a place in each
    const placesBeside = () => {
      const split = splitOf(tabs.get(activeTabAtom))
      return split && split.left.url === split.right.url ? places.get(documentKey) : undefined
    }
    const own = shown.current?.editorKey === editorKey ? shown.current.place : undefined
    const lastLeft = [...(places.get(documentKey)?.values() ?? [])].at(-1)
    const known = own ?? placesBeside()?.get(paneId) ?? lastLeft
    // after a start, the other pane may show the same text and know no caret in it either
    const stored = known?.caret ? undefined : lastPlaceIn(key, editor)
    const place: Place = {
      topBlock: stored?.topBlock ?? known?.topBlock,
      caret: known?.caret ?? stored?.caret,
      carets: new Map(known?.carets),
    }
    const keepPlace = () => {
      const beside = [...(placesBeside() ?? [])].filter(([id]) => id !== paneId)
      places.set(documentKey, new Map([...beside, [paneId, place]]))
    }
    keepPlace()
    shown.current = { editorKey, place }
    const show = () => {
      if (editor && !editor.isDestroyed && place.topBlock) {
        scrollToBlock(editor, element, place.topBlock)
      }
    }
    element.scrollTop = 0
    show()
    const remember = () => {
      if (editor && !editor.isDestroyed) {
        // at the very top, the banner above the text is in view, too
        const isAtTop = element.scrollTop === 0
        place.topBlock = isAtTop ? undefined : (topBlockOf(editor, element) ?? place.topBlock)
      }
    }
    const rememberCaret = () => {
      if (!editor || editor.isDestroyed) return
      place.caret = caretOf(editor)
      place.carets.set(editorKey, place.caret)
    }
    const store = (storePlace: (last: LastPlace) => unknown) => {
      if (editor) storePlace({ key, topBlock: place.topBlock, caret: caretOf(editor) })
    }
    const close = () => store(storeAtClosing)
    // with the text, so that a crash takes neither back without the other
    const stopStoring = onSaveChange(saveKey, () => {
      if (entryOf(saveKey)?.status === 'saving') store(storeAtSave)
    })
    element.addEventListener('scroll', remember, { passive: true })
    // for the other pane, where the text may be opened next
    element.addEventListener('focusout', rememberCaret)
    element.addEventListener('focusin', keepPlace)
    window.addEventListener('resize', show)
    window.addEventListener('pagehide', close)
    return () => {
      stopStoring()
      element.removeEventListener('scroll', remember)
      element.removeEventListener('focusout', rememberCaret)
      element.removeEventListener('focusin', keepPlace)
      window.removeEventListener('resize', show)
      window.removeEventListener('pagehide', close)
      rememberCaret()
    }
  }, [documentKey, paneId, editorKey, saveKey, handle, zoom])
  const getCaret = () => {
    const place = places.get(documentKey)?.get(paneId)
    return place?.carets.get(editorKey) ?? place?.caret
  }
  return { scroller, getCaret }
}
