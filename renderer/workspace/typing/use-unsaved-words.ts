import { offerUnsavedWords } from '@pages/foundation/saves/unsaved-words-notice'
import { useEffect, useEffectEvent, useRef } from 'react'

const forms = new Set<() => string>()

/** What stands in open forms and is stored nowhere. */
export const unsavedWords = (): readonly string[] =>
  [...forms].map(wordsOf => wordsOf()).filter(Boolean)

/**
 * For a form that is saved by Enter or a button only. If it goes before that, as its page does, the writer gets
 * the words back; if the window goes, at the next start. Returns a function that lets the form go without them,
 * for when it is saved or cancelled.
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
