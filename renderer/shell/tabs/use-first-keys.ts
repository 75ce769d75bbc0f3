import { isForText } from '@pages/workspace/keys-for-text'
import { resumeTyping, storeTyping } from '@pages/workspace/typed-before-unload'
import { useEffect, useEffectEvent } from 'react'
import { useGoOnWriting, useOpenText } from './use-go-on-writing'

/** What was typed last, while the page was closed or loaded anew, comes into the text with the first keys. */
function useLastKeys(): void {
  const findOpenText = useEffectEvent(useOpenText())
  useEffect(() => {
    resumeTyping(findOpenText())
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
