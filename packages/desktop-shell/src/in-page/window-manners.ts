import type { PageNotice } from '../bridge/connection'
import { isCommandKeyDown, keepBrowserCommandAway, keepUndoInFocusedText } from './browser-keys'
import { showFirstFrameAtOnce } from './first-frame'

/**
 * Makes a page behave like the window of a program where it would behave like a web page: it is not
 * closed, reloaded or left before the main process has agreed, and the browser's own commands and
 * menus stay away.
 */
export function behaveLikeAWindow(report: (notice: PageNotice) => void) {
  let mayUnload = false

  addEventListener('beforeunload', event => {
    if (!mayUnload) event.preventDefault()
  })
  addEventListener('keydown', keepBrowserCommandAway, { capture: true })
  addEventListener('beforeinput', keepUndoInFocusedText, { capture: true })
  addEventListener('wheel', event => isCommandKeyDown(event) && event.preventDefault(), {
    passive: false,
  })
  addEventListener('dragenter', keepFileFromOpening)
  addEventListener('dragover', keepFileFromOpening)
  addEventListener('drop', keepFileFromOpening)

  if (window === top) {
    showFirstFrameAtOnce()
    const reportFocus = () => report({ type: 'focus', isFocused: document.hasFocus() })
    addEventListener('DOMContentLoaded', reportFocus)
    addEventListener('focus', reportFocus)
    addEventListener('blur', reportFocus)
  }
  addEventListener('contextmenu', event => {
    event.preventDefault()
    const { clientX: x, clientY: y, target } = event
    report({ type: 'contextMenu', x, y, isEditable: isEditable(target) })
  })

  return {
    allowUnload: (isAllowed: boolean) => {
      mayUnload = isAllowed
    },
  }
}

/** A file that is dropped where nothing takes it would be opened in place of the page. */
function keepFileFromOpening(event: DragEvent): void {
  const isFile = event.dataTransfer?.types.includes('Files')
  const isTaken = event.target instanceof HTMLInputElement && event.target.type === 'file'
  if (isFile && !isTaken) event.preventDefault()
}

function isEditable(target: EventTarget | null): boolean {
  if (target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement) {
    return !target.readOnly && !target.disabled
  }
  return target instanceof HTMLElement && target.isContentEditable
}
