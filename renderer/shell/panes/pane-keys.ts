import type { PaneSide } from '@pages/workspace/tabs/workspace-tab'
import { useState } from 'react'

/**
 * The keys of the left or only page and of the right one. A page keeps its own when another is opened or closed beside
 * it. Otherwise it would be built anew, and its text would have nothing left to undo.
 */
export function usePaneKeys(focused: PaneSide | undefined): readonly [number, number] {
  const [shown, setShown] = useState({ focused, first: 0 })
  let { first } = shown
  if (focused !== shown.focused) {
    // a page that is opened beside another has the focus, and so has the one that stays
    const opensLeft = !shown.focused && focused === 'left'
    const staysRight = shown.focused === 'right' && !focused
    if (opensLeft || staysRight) first = 1 - first
    setShown({ focused, first })
  }
  return [first, 1 - first]
}
