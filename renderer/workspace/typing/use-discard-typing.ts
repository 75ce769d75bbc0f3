import { useEffect } from 'react'
import { discardTyping } from './typed-ahead'

/** For a page that is shown because the text at this path can't be: discards what was typed for the text. */
export function useDiscardTyping(path: string): void {
  useEffect(() => discardTyping(path), [path])
}
