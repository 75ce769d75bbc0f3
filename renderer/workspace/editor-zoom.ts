import { atom } from 'jotai'

/** How large the editors show their text, in percent. */
export const editorZoomAtom = atom(100)
