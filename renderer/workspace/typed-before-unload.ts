import { draftsInDialogs } from '@pages/foundation/kit/dialog-drafts'
import { parseJson } from '@shared/utils/parse-json'
import {
  giveBack,
  holdTyping,
  plainText,
  type Typed,
  type TypedFor,
  typedForTexts,
  typeOn,
  wordsInNotices,
} from './typed-ahead'
import { isProse, untakenWords } from './untaken-words'
import { unsavedWords } from './use-unsaved-words'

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

/** Of a paste, what it says in each type of text. */
type StoredPart = string | Readonly<Record<string, string>>

type Stored = { readonly path?: string | undefined; readonly words: string | readonly StoredPart[] }

function toStored(part: Typed[number]): StoredPart {
  if (typeof part === 'string') return part
  const types = part.types.filter(type => type !== 'Files')
  return Object.fromEntries(types.map(type => [type, part.getData(type)]))
}

function fromStored(part: StoredPart): Typed[number] {
  if (typeof part === 'string') return part
  const paste = new DataTransfer()
  for (const [type, text] of Object.entries(part)) paste.setData(type, text)
  return paste
}

const store = (typed: readonly TypedFor[], keep: (part: Typed[number]) => StoredPart) =>
  localStorage.setItem(
    STORAGE_KEY,
    JSON.stringify(typed.map(({ path, typed }): Stored => ({ path, words: typed.map(keep) }))),
  )

/** What stands in dialogs whose notes and long names no form keeps; a single word there is soon typed again. */
function wordsInDialogs(): readonly string[] {
  const inForms = unsavedWords()
  return draftsInDialogs()
    .filter(field => field.matches('textarea') || isProse(field.value))
    .map(({ value }) => value.trim())
    .filter(note => !inForms.some(words => words.includes(note)))
}

/** Before, what was kept at the last end still waits in the storage. */
let isGivenBack = false

/** Keeps what is typed when the window closes, or when its page is loaded anew. */
export const storeTyping = () => storeWords(wordsInDialogs())

/** A program that starts itself again ends without a "pagehide". The dialog that asked for it has its answer. */
export const storeTypingBeforeRestart = () => storeWords([])

/**
 * The words for a text that has not come, those in forms, what was typed last where nothing takes it, and what was
 * given back in notices that are still open. Replaces what was stored if the window has stayed after all.
 */
function storeWords(inDialogs: readonly string[]): void {
  if (!isGivenBack) return
  const unanswered = [...wordsInNotices(), ...unsavedWords(), ...inDialogs, ...untakenWords()]
  const typed = [...typedForTexts(), ...unanswered.map(words => ({ typed: [words] }))]
  if (typed.length === 0) {
    localStorage.removeItem(STORAGE_KEY)
    return
  }
  try {
    store(typed, toStored)
  } catch {
    // the form of a long paste may take more than the storage holds
    store(typed, plainText)
  }
}

const readStored = () => (parseJson(localStorage.getItem(STORAGE_KEY)) ?? []) as readonly Stored[]

const typedIn = ({ words }: Stored): Typed => [words].flat().map(fromStored)

/** Goes on with them for the text of this path. Called before anything shows: the writer may still be typing. */
export function resumeTyping(openPath: string | undefined): void {
  const stored = readStored()
  const resumed = stored.find(({ path }) => path && path === openPath)
  if (!resumed) return
  localStorage.setItem(STORAGE_KEY, JSON.stringify(stored.filter(typed => typed !== resumed)))
  holdTyping({ path: resumed.path, takesFocus: true })
  typeOn(typedIn(resumed))
}

/** Those that no open text has taken. */
export function giveBackStored(): void {
  const stored = readStored()
  localStorage.removeItem(STORAGE_KEY)
  isGivenBack = true
  for (const typed of stored) giveBack(typedIn(typed))
}
