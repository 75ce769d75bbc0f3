import { useEffect } from 'react'
import { dropTyping } from './typed-ahead'

/** For what shows in place of a text that does not come: nothing will take the words that were typed for it. */
export function useNoTextToCome(path: string): void {
  useEffect(() => dropTyping(path), [path])
}
