import { atom } from 'jotai'

export type TextFocusRequest = {
  readonly path: string
  /** Words to put the caret behind. */
  readonly query?: string
  /** For a new document: the first thing that the writer types is its name. */
  readonly selectsTitle?: boolean
}

/** Set by whoever opens a page by keyboard, or a new one; the editor of that page takes the focus and clears it. */
export const textFocusRequestAtom = atom<TextFocusRequest | null>(null)
