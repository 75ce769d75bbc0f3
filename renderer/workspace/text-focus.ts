import { atom } from 'jotai'

export type TextFocusRequest = {
  readonly path: string
  /** Words to put the caret behind. */
  readonly query?: string
}

/** Set by whoever opens a page by keyboard; the editor of that page takes the focus and clears it. */
export const textFocusRequestAtom = atom<TextFocusRequest | null>(null)
