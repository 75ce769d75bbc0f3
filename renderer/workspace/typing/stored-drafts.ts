import { draftsInDialogs } from '@pages/foundation/kit/popups/dialog-drafts'
import { offerUnsavedWords, wordsInNotices } from '@pages/foundation/saves/unsaved-words-notice'
import { parseJson } from '@shared/utils/parse-json'
import { UNSPACED_LETTER } from '@shared/utils/unspaced-letter'
import { useEffect } from 'react'
import { typedForNew } from './typed-ahead'
import { unsavedWords } from './use-unsaved-words'

const STORAGE_KEY = 'unsavedWords'

/** A single word in a dialog is soon typed again. */
const isProse = (words: string) =>
  words.trim().length > 3 && (/\p{L}\S*\s+\S*\p{L}/u.test(words) || UNSPACED_LETTER.test(words))

/** Notes and long names in open dialogs whose forms don't use `useUnsavedWords`. */
function wordsInDialogs(): readonly string[] {
  const inForms = unsavedWords()
  return draftsInDialogs()
    .filter(field => field.matches('textarea') || isProse(field.value))
    .map(({ value }) => value.trim())
    .filter(note => !inForms.some(words => words.includes(note)))
}

/** Until then, the storage holds the drafts of the last session, which must not be overwritten. */
let areStoredDraftsOffered = false

function store(inDialogs: readonly string[]): void {
  if (!areStoredDraftsOffered) return
  const words = [...wordsInNotices(), ...unsavedWords(), ...typedForNew(), ...inDialogs]
  if (words.length > 0) localStorage.setItem(STORAGE_KEY, JSON.stringify(words))
  else localStorage.removeItem(STORAGE_KEY)
}

/** Keeps what stands in forms and dialogs when the window closes. */
export const storeDrafts = () => store(wordsInDialogs())

/** For a restart by the program, which fires no `pagehide`. Leaves out dialogs: one of them asked for the restart. */
export const storeDraftsBeforeRestart = () => store([])

export function offerStoredDrafts(): void {
  const stored = (parseJson(localStorage.getItem(STORAGE_KEY)) ?? []) as readonly string[]
  localStorage.removeItem(STORAGE_KEY)
  areStoredDraftsOffered = true
  stored.forEach(offerUnsavedWords)
}

/** Stores unsaved words when the window closes, and offers them at the next start. */
export function useStoredDrafts(): void {
  useEffect(() => {
    offerStoredDrafts()
    window.addEventListener('pagehide', storeDrafts)
    return () => window.removeEventListener('pagehide', storeDrafts)
  }, [])
}
