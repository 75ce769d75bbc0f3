import type { Popover } from '@base-ui/react/popover'

type FinalFocus = Popover.Popup.Props['finalFocus']

/**
 * A popup gives the focus back to what had it before: `steady-focus.ts` does that as soon as it begins to close.
 * `finalFocus` names another place. It gets the focus only after the popup has faded: by then the writer may type
 * elsewhere, and there the focus stays.
 */
export function finalFocusProps(finalFocus: FinalFocus) {
  if (!finalFocus || finalFocus === true) return { finalFocus: false }
  const unlessMoved = (closeType: Parameters<Extract<FinalFocus, (type: never) => unknown>>[0]) => {
    // What held the focus in the popup is gone by now, and left it to the page's body.
    if (document.activeElement !== document.body) return false
    return typeof finalFocus === 'function' ? finalFocus(closeType) : finalFocus.current
  }
  return { finalFocus: unlessMoved, 'data-final-focus': '' }
}
