import { PointerSensor, type PointerSensorProps } from '@dnd-kit/core'
import { flushSync } from 'react-dom'
import { collapseSelection } from '../focus/caret-after-selection'

/**
 * A pointer sensor that leaves the caret in the text that has the focus. dnd-kit's own removes every selection when a
 * drag begins: what was typed after moving a chapter went into the title of the open one.
 *
 * It also renders the start of a drag at once. dnd-kit tells nobody of the end of one that is not rendered yet: after a
 * click that slipped in its last moment, the tree waited for that end, and answered no click any more.
 * @workaround @dnd-kit/core 6.3.1
 */
export class CaretKeepingSensor extends PointerSensor {
  constructor(props: PointerSensorProps) {
    super({ ...props, onStart: place => flushSync(() => props.onStart(place)) })
    Object.assign(this, { removeTextSelection })
  }
}

function removeTextSelection(): void {
  const { activeElement } = document
  const isWriting = activeElement instanceof HTMLElement && activeElement.isContentEditable
  if (isWriting) collapseSelection(activeElement)
  else getSelection()?.removeAllRanges()
}
