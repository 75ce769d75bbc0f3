/** The spelling results by word, shared by all editors of the page. */
let verdicts = new Map<string, boolean>()
const listeners = new Set<() => void>()
let _stopFollowing: (() => void) | undefined

export const isKnownMisspelled = (word: string) => verdicts.get(word) === true

/** Asks the speller about those words that it has not seen yet. */
export async function learnVerdicts(words: Iterable<string>): Promise<void> {
  // a response after a change of language goes into the discarded map
  const current = verdicts
  const unseen = [...new Set(words)].filter(word => !current.has(word))
  if (unseen.length === 0) return
  const misspelled = new Set(await window.api.findMisspelledWords(unseen))
  for (const word of unseen) current.set(word, misspelled.has(word))
}

/** Calls back when the verdicts have been dropped, because the language or the dictionary changed. */
export function onVerdictsDropped(listener: () => void): () => void {
  listeners.add(listener)
  _stopFollowing ??= window.api.onSpellcheckChanged(() => {
    verdicts = new Map()
    for (const each of listeners) each()
  })
  return () => void listeners.delete(listener)
}
