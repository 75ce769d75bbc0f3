import { isForText } from '@pages/workspace/keys-for-text'
import { giveBackStored, storeTyping } from '@pages/workspace/typed-before-unload'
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

/** After the start nothing has the focus yet. Whoever types at once goes on where they left off. */
export function useFirstKeys(): void {
  useLastKeys()
  const goOnWriting = useEffectEvent(useGoOnWriting())
  useEffect(() => {
    const over = new AbortController()
    const options = { capture: true, signal: over.signal }
    const end = () => over.abort()
    const onKeyDown = (event: KeyboardEvent) => {
      if (!isForText(event)) return
      end()
      // the name of a new book may be typed already while the book opens
      if (event.target === document.body) goOnWriting({ takesFocus: true })
    }
    window.addEventListener('keydown', onKeyDown, options)
    for (const type of ['focusin', 'pointerdown']) window.addEventListener(type, end, options)
    return end
  }, [])
}
