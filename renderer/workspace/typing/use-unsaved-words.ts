import { offerUnsavedWords } from '@pages/foundation/saves/unsaved-words-notice'
import { useEffect, useEffectEvent, useRef } from 'react'

const forms = new Set<() => string>()

/** The unsaved words of all open forms. */
export const unsavedWords = (): readonly string[] =>
  [...forms].map(wordsOf => wordsOf()).filter(Boolean)

/**
 * For a form that only Enter or a button saves. If it unmounts before that, a notice offers the words to the writer;
 * if the window closes, at the next start. Returns a function that prevents this: call it when the form is saved or
 * cancelled.
 */
export function useUnsavedWords(words: string): () => void {
  const isOver = useRef(false)
  const wordsNow = useEffectEvent(() => (isOver.current ? '' : words.trim()))
  useEffect(() => {
    const wordsOf = () => wordsNow()
    forms.add(wordsOf)
    return () => {
      forms.delete(wordsOf)
      offerUnsavedWords(wordsOf())
    }
  }, [])
  return () => {
    isOver.current = true
  }
}
