import { isMac } from '@pages/foundation/format/shortcuts'
import { whenHandsRest } from '@pages/foundation/saves/resting-hands'
import { markOfKeys } from '@pages/workspace/caret-keys'
import { actsInText, isForText, isLetter } from '@pages/workspace/keys-for-text'
import { MAIN_CONTENT_ID } from '@pages/workspace/main-content'
import { activeTabAtom } from '@pages/workspace/tabs/tab-store'
import { dropTyping, holdTyping, keepAction, pressOn } from '@pages/workspace/typed-ahead'
import { giveBackStored, storeTyping } from '@pages/workspace/typed-before-unload'
import { isDocumentPath } from '@shared/content/entity-path'
import type { getDefaultStore } from 'jotai'
import { useEffect, useEffectEvent } from 'react'
import { useGoOnWriting } from './use-go-on-writing'

/** What was typed for a text that had not come when the page went is not lost with it. */
function useLastKeys(): void {
  useEffect(() => {
    giveBackStored()
    window.addEventListener('pagehide', storeTyping)
    return () => window.removeEventListener('pagehide', storeTyping)
  }, [])
}

/** Neither the book has come nor the page that shows without one. */
const isWindowEmpty = () => !document.getElementById(MAIN_CONTENT_ID)

/** Whoever moves the caret first writes where it leads. */
const isForOpenText = (event: KeyboardEvent) => isForText(event) || actsInText(event)

/** Calls back if the writer types before anything has the focus. Returns a function that ends this. */
function onFirstKey(goOn: () => void): () => void {
  const over = new AbortController()
  const options = { capture: true, signal: over.signal }
  const end = () => over.abort()
  const onKeyDown = (event: KeyboardEvent) => {
    if (!isForOpenText(event)) return
    end()
    // the name of a new book may be typed already while the book opens
    if (event.target !== document.body) return
    goOn()
    keepAction(event)
  }
  // a press into the empty window reaches nothing: the words after it still go on in the text
  const onPointerDown = () => isWindowEmpty() || end()
  window.addEventListener('keydown', onKeyDown, options)
  window.addEventListener('focusin', end, options)
  window.addEventListener('pointerdown', onPointerDown, options)
  return end
}

/** These leave the writer in the text; Ctrl+S is pressed out of habit. */
const KEYS_OF_TEXT = 'acsvxyz'

/** Whether the next words are for what the keys open, such as a search. */
const opensSomething = (event: KeyboardEvent) =>
  (isMac() ? event.metaKey : event.ctrlKey) &&
  !event.getModifierState('AltGraph') &&
  event.key.length === 1 &&
  !KEYS_OF_TEXT.includes(event.key.toLowerCase())

/** The focus is nowhere, or where keys are held. */
const isNothing = (target: EventTarget | null) =>
  target instanceof Element && target.matches('body, [data-typed-ahead]')

let stopHolding = () => {}
let hasMissedShortcut = false

/** Nothing answers the keys of a command yet, and the words after them are not for the open text. */
function missShortcut(): void {
  hasMissedShortcut = true
  holdTyping({ takesFocus: true, leavesPage: true })
}

/** After the start nothing has the focus yet. Whoever types at once goes on where they left off. */
export function useFirstKeys(): void {
  useLastKeys()
  const goOnWriting = useEffectEvent(useGoOnWriting())
  useEffect(() => {
    stopHolding()
    const follow = () => onFirstKey(() => goOnWriting({ takesFocus: true }))
    if (!hasMissedShortcut) return follow()
    hasMissedShortcut = false
    void whenHandsRest().then(() => {
      // gives the words back
      dropTyping()
      follow()
    })
  }, [])
}

/** The same while the window is still empty, until the open book takes over. */
export function holdFirstKeys(store: ReturnType<typeof getDefaultStore>): void {
  const holdForOpenText = () => {
    const path = store.get(activeTabAtom)?.url
    if (path && isDocumentPath(path)) holdTyping({ path, takesFocus: true })
  }
  const endFirstKey = onFirstKey(holdForOpenText)
  const onKeyDown = (event: KeyboardEvent) => {
    if (opensSomething(event) && isWindowEmpty() && isNothing(event.target)) missShortcut()
  }
  window.addEventListener('keydown', onKeyDown, true)
  stopHolding = () => {
    endFirstKey()
    window.removeEventListener('keydown', onKeyDown, true)
  }
  const pressed = window.api.takeFirstKeys()
  const shortcut = pressed.findIndex(opensSomething)
  const forText = shortcut < 0 ? pressed : pressed.slice(0, shortcut)
  if (forText.some(isForOpenText)) {
    holdForOpenText()
    press(forText)
  }
  if (shortcut < 0) return
  missShortcut()
  press(pressed.slice(shortcut))
}

const press = (keys: readonly KeyboardEvent[]) =>
  pressOn(keys.flatMap(event => (writes(event) ? event.key : (markOfKeys(event) ?? []))))

const writes = (event: KeyboardEvent) =>
  isLetter(event) || event.key === 'Backspace' || event.key === 'Enter'
