import { isForText, isLetter } from '@pages/workspace/keys-for-text'
import { activeTabAtom } from '@pages/workspace/tabs/tab-store'
import { holdTyping, pressOn } from '@pages/workspace/typed-ahead'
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

/** Calls back if the writer types before anything has the focus. Returns a function that ends this. */
function onFirstKey(goOn: () => void): () => void {
  const over = new AbortController()
  const options = { capture: true, signal: over.signal }
  const end = () => over.abort()
  const onKeyDown = (event: KeyboardEvent) => {
    if (!isForText(event)) return
    end()
    // the name of a new book may be typed already while the book opens
    if (event.target === document.body) goOn()
  }
  window.addEventListener('keydown', onKeyDown, options)
  for (const type of ['focusin', 'pointerdown']) window.addEventListener(type, end, options)
  return end
}

let stopHolding = () => {}

/** After the start nothing has the focus yet. Whoever types at once goes on where they left off. */
export function useFirstKeys(): void {
  useLastKeys()
  const goOnWriting = useEffectEvent(useGoOnWriting())
  useEffect(() => {
    stopHolding()
    return onFirstKey(() => goOnWriting({ takesFocus: true }))
  }, [])
}

/** The same while the window is still empty, until the open book takes over. */
export function holdFirstKeys(store: ReturnType<typeof getDefaultStore>): void {
  const holdForOpenText = () => {
    const path = store.get(activeTabAtom)?.url
    if (path && isDocumentPath(path)) holdTyping({ path, takesFocus: true })
  }
  stopHolding = onFirstKey(holdForOpenText)
  const pressed = window.api.takeFirstKeys()
  if (!pressed.some(isLetter)) return
  holdForOpenText()
  pressOn(pressed.filter(writes).map(({ key }) => key))
}

const writes = (event: KeyboardEvent) =>
  isLetter(event) || event.key === 'Backspace' || event.key === 'Enter'
