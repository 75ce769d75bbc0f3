import { storedAtom } from '@pages/foundation/preferences/stored-atom'

/** How large the editors show their text, in percent. */
export const editorZoomAtom = storedAtom('editor-zoom', 100)
