import { useSetAtom } from 'jotai'
import { textFocusRequestAtom } from './text-focus'
import { bufferTyping, discardTyping } from './typed-ahead'

/**
 * For a field beside the text of this path that closes once it is stored: moves the focus to the text, together with
 * what was typed meanwhile.
 */
export function useSaveAndReturnToText(path: string) {
  const requestTextFocus = useSetAtom(textFocusRequestAtom)
  return async (save: () => Promise<boolean>) => {
    bufferTyping(path)
    if (await save()) requestTextFocus({ path })
    else discardTyping(path)
  }
}
