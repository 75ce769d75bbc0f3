import { atom } from 'jotai'
import { bufferTyping, isTypingBuffered } from './typed-ahead'

export type TextFocusRequest = {
  readonly path: string
  /** Puts the caret after the first match of these words. */
  readonly query?: string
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
