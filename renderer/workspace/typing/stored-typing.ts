import { offerUnsavedWords } from '@pages/foundation/saves/unsaved-words-notice'
import { parseJson } from '@shared/utils/parse-json'
import {
  deactivateTypingBuffers,
  discardTyping,
  restoreTypingFor,
  type Typed,
  typedForTexts,
  wordsOf,
} from './typed-ahead'

const STORAGE_KEY = 'typedForTexts'

/** A paste is stored as its text by MIME type. */
type StoredPart = string | Readonly<Record<string, string>>

type StoredTyping = { readonly path: string; readonly typed: readonly StoredPart[] }

/** Stores what was typed for texts that have not loaded, for `restoreTyping`. */
export function storeTyping(): void {
  const texts = typedForTexts().map(({ path, typed }) => ({ path, typed: typed.map(toStored) }))
  if (texts.length > 0) localStorage.setItem(STORAGE_KEY, JSON.stringify(texts))
  else localStorage.removeItem(STORAGE_KEY)
}

/** Each text takes over its part when it is opened. */
export function restoreTyping(): void {
  const texts = (parseJson(localStorage.getItem(STORAGE_KEY)) ?? []) as readonly StoredTyping[]
  localStorage.removeItem(STORAGE_KEY)
  for (const { path, typed } of texts) restoreTypingFor(path, typed.map(fromStored))
  deactivateTypingBuffers()
}

/** In another workspace, the path of a text names another one. */
export function offerTypingOfAnotherBook(): void {
  for (const { path, typed } of typedForTexts()) {
    discardTyping(path)
    offerUnsavedWords(typed.map(wordsOf).join(''))
  }
}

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
