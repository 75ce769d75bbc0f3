import { useSetAtom } from 'jotai'
import { textFocusRequestAtom } from './text-focus'
import { holdTyping, holdTypingInPopup, isTypingHeld } from './typed-ahead'

/**
 * For a field beside the text of this path that closes once it is stored. What is typed after Enter goes into the
 * text, from the first letter on; when storing fails, the writer is in the field again.
 */
export function useSaveAndWriteOn(path: string) {
  const requestTextFocus = useSetAtom(textFocusRequestAtom)
  return async (save: () => Promise<boolean>) => {
    const goBack = holdTypingInPopup()
    const isSaved = await save()
    // whoever has pressed another place meanwhile stays there
    if (!isSaved || !isTypingHeld()) return goBack()
    holdTyping({ path })
    requestTextFocus({ path })
  }
}
