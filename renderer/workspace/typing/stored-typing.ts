import { parseJson } from '@shared/utils/parse-json'
import { holdTypingAfter, leaveTextsToCome, type Typed, typedForTexts } from './typed-ahead'

const STORAGE_KEY = 'typedForTexts'

/** Of a paste, its text in each format. */
type StoredPart = string | Readonly<Record<string, string>>

type StoredTyping = { readonly path: string; readonly typed: readonly StoredPart[] }

/**
 * The page is loaded again when changes of another computer come in, and what was typed meanwhile belongs to the
 * text that opens then.
 */
export function storeTypingOnLeave(): void {
  window.addEventListener('pagehide', () => {
    const texts = typedForTexts().map(({ path, typed }) => ({ path, typed: typed.map(toStored) }))
    if (texts.length > 0) localStorage.setItem(STORAGE_KEY, JSON.stringify(texts))
  })
}

/** Each text takes its words when it is opened. */
export function restoreTyping(): void {
  const texts = (parseJson(localStorage.getItem(STORAGE_KEY)) ?? []) as readonly StoredTyping[]
  localStorage.removeItem(STORAGE_KEY)
  for (const { path, typed } of texts) holdTypingAfter(path, typed.map(fromStored))
  leaveTextsToCome()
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
