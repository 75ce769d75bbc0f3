import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { entryOf, onSaveChange } from '@pages/foundation/saves/save-entries'
import { type PaneId, usePane } from '@pages/workspace/pane'
import { type RefObject, useEffectEvent, useLayoutEffect, useRef } from 'react'
import {
  type Caret,
  caretOf,
  type LastPlace,
  lastPlaceIn,
  storeLastPlace,
  storePlaceAtClosing,
} from './last-place'

const SETTLING_MS = 2000

type Place = {
  scrollTop: number
  /** The scrollable height, which is larger in a narrow pane. */
  range: number
  /** The last caret, for a branch without one. */
  caret: Caret | undefined
  readonly carets: Map<string, Caret>
}

/** By document and pane, until the page reloads. The last one is stored. */
const places = new Map<string, ReadonlyMap<PaneId, Place>>()

/** The two panes of a split have places of their own, until the text is seen without a split again. */
function keepPlace(documentKey: string, paneId: PaneId, place: Place): void {
  const others = [...(places.get(documentKey) ?? [])].filter(
    ([id]) => id !== paneId && id !== 'single' && paneId !== 'single',
  )
  places.set(documentKey, new Map([...others, [paneId, place]]))
}

const rangeOf = (element: HTMLElement) => Math.max(element.scrollHeight - element.clientHeight, 1)

/** Restores the scroll position of each document, since one scroll container shows all of them in turn. */
export function useReadingPlace(
  documentKey: string,
  /** Another branch of the document has an editor of its own. */
  editorKey: string,
  saveKey: string,
  handle: RefObject<EditorHandle | null>,
) {
  const { paneId, isActive } = usePane()
  const scroller = useRef<HTMLDivElement>(null)
  const shown = useRef<{ readonly editorKey: string; readonly place: Place }>(null)
  const storeAtClosing = useEffectEvent((last: LastPlace) => storePlaceAtClosing(last, isActive))
  const storeAtSave = useEffectEvent((last: LastPlace) => isActive && storeLastPlace(last))
  useLayoutEffect(() => {
    const element = scroller.current
    if (!element) return
    const editor = handle.current?.getEditor()
    const key = `${paneId}:${documentKey}`
    const known = places.get(documentKey)
    const own = shown.current?.editorKey === editorKey ? shown.current.place : undefined
    const elsewhere = known?.has(paneId) ? undefined : (own ?? [...(known?.values() ?? [])].at(-1))
    // after a start, the other pane may show the same text and know no caret in it either
    const isKnown = known?.has(paneId) || elsewhere?.caret
    const last = isKnown ? undefined : lastPlaceIn(key, editor)
    const place = known?.get(paneId) ?? {
      scrollTop:
        last?.scrollTop ??
        (elsewhere ? (elsewhere.scrollTop / elsewhere.range) * rangeOf(element) : 0),
      range: rangeOf(element),
      caret: elsewhere?.caret ?? last?.caret,
      carets: new Map(elsewhere?.carets),
    }
    keepPlace(documentKey, paneId, place)
    shown.current = { editorKey, place }
    if (own && elsewhere) {
      // another page was opened or closed beside it: the browser keeps its lines in view
      place.scrollTop = element.scrollTop
    } else {
      element.scrollTop = place.scrollTop
      // The tags below the title come a moment later; scroll anchoring would add their height again.
      element.style.overflowAnchor = 'none'
    }
    const anchorAgain = () => element.style.removeProperty('overflow-anchor')
    const settling = setTimeout(anchorAgain, SETTLING_MS)
    const remember = () => {
      place.scrollTop = element.scrollTop
      place.range = rangeOf(element)
    }
    const rememberCaret = () => {
      if (!editor || editor.isDestroyed) return
      place.caret = caretOf(editor)
      place.carets.set(editorKey, place.caret)
    }
    const store = (storePlace: (last: LastPlace) => unknown) => {
      if (editor) storePlace({ key, scrollTop: place.scrollTop, caret: caretOf(editor) })
    }
    const close = () => store(storeAtClosing)
    // with the text, so that a crash takes neither back without the other
    const stopStoring = onSaveChange(saveKey, () => {
      if (entryOf(saveKey)?.status === 'saving') store(storeAtSave)
    })
    element.addEventListener('scroll', remember, { passive: true })
    window.addEventListener('pagehide', close)
    return () => {
      clearTimeout(settling)
      anchorAgain()
      stopStoring()
      element.removeEventListener('scroll', remember)
      window.removeEventListener('pagehide', close)
      rememberCaret()
    }
  }, [documentKey, paneId, editorKey, saveKey, handle])
  const getCaret = () => {
    const place = places.get(documentKey)?.get(paneId)
    return place?.carets.get(editorKey) ?? place?.caret
  }
  return { scroller, getCaret }
}
