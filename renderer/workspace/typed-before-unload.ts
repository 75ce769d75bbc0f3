import { parseJson } from '@shared/utils/parse-json'
import { giveBack, holdTyping, type TypedFor, typedForTexts, typeOn } from './typed-ahead'

const STORAGE_KEY = 'typedAhead'

/** A window that closes waits no longer for a text that loads; its words then wait for the next start. */
const LONGEST_WAIT_MS = 800
const STEP_MS = 10

/** Resolves once the texts that still load have taken what was typed for them, so that it can be saved. */
export async function whenTypingTaken(): Promise<void> {
  const latest = Date.now() + LONGEST_WAIT_MS
  while (typedForTexts().some(({ path }) => path) && Date.now() < latest)
    await new Promise(resolve => setTimeout(resolve, STEP_MS))
}

/** Keeps the words for a text that has not come when the window closes, or when its page is loaded anew. */
export function storeTyping(): void {
  const typed = typedForTexts()
  if (typed.length > 0) localStorage.setItem(STORAGE_KEY, JSON.stringify(typed))
}

const readStored = () => (parseJson(localStorage.getItem(STORAGE_KEY)) ?? []) as readonly TypedFor[]

/** Goes on with them for the text of this path. Called before anything shows: the writer may still be typing. */
export function resumeTyping(openPath: string | undefined): void {
  const stored = readStored()
  const resumed = stored.find(({ path }) => path && path === openPath)
  if (!resumed) return
  localStorage.setItem(STORAGE_KEY, JSON.stringify(stored.filter(typed => typed !== resumed)))
  holdTyping({ path: resumed.path, takesFocus: true })
  typeOn([resumed.words])
}

/** Those that no open text has taken. */
export function giveBackStored(): void {
  const stored = readStored()
  localStorage.removeItem(STORAGE_KEY)
  for (const { words } of stored) giveBack([words])
}
