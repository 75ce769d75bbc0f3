import { atom } from 'jotai'

/** Words of a text, and the same with what follows them in their line, by which their place is found again. */
export type FoundWords = { readonly words: string; readonly passage: string }

export type TextFocusRequest = {
  readonly path: string
  /** Puts the caret after these words. */
  readonly found?: FoundWords | null
  /** Selects the title of a new document, so that typing replaces it. */
  readonly selectsTitle?: boolean
}

/** The text that gets the focus once it is there. `requestTextFocus` sets it. */
export const textFocusRequestAtom = atom<TextFocusRequest | null>(null)
