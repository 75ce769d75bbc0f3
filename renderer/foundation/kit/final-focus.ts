import type { Popover } from '@base-ui/react/popover'

type FinalFocus = Popover.Popup.Props['finalFocus']

/**
 * Where the focus goes when a popup has closed. That is only after it has faded: by then the writer may
 * type or press a key elsewhere, and there the focus stays.
 */
export function finalFocusUnlessMoved(finalFocus: FinalFocus): FinalFocus {
  if (finalFocus === undefined || typeof finalFocus === 'boolean') return finalFocus
  return closeType => {
    // What held the focus in the popup is gone by now, and left it to the page's body.
    if (document.activeElement !== document.body) return false
    return typeof finalFocus === 'function' ? finalFocus(closeType) : finalFocus.current
  }
}
