import { atom } from 'jotai'
import { bufferTyping, isTypingBuffered } from './typed-ahead'

/** Words of a text, and the same with what follows them in their line, by which their place is found again. */
export type FoundWords = { readonly words: string; readonly passage: string }

export type TextFocusRequest = {
  readonly path: string
  /** Puts the caret after these words. */
  readonly found?: FoundWords | null
  /** Selects the title of a new document, so that typing replaces it. */
  readonly selectsTitle?: boolean
}

const requestAtom = atom<TextFocusRequest | null>(null)

/** Set this when opening a document to write in. Typing is buffered until its editor has the focus. */
export const textFocusRequestAtom = atom(
  get => get(requestAtom),
  (_, set, request: TextFocusRequest | null) => {
    if (request && !isTypingBuffered(request.path)) bufferTyping(request.path)
    set(requestAtom, request)
  },
)

/** Clears a request that was fulfilled, unless another one was made since. */
export const followedTextFocusAtom = atom(null, (get, set, request: TextFocusRequest) => {
  if (get(requestAtom) === request) set(requestAtom, null)
})
