import { PointerSensor, type PointerSensorProps } from '@dnd-kit/core'
import { collapseSelection } from '../focus/caret-after-selection'

/**
 * A pointer sensor that leaves the caret in the text that has the focus. dnd-kit's own removes every selection when a
 * drag begins: what was typed after moving a chapter went into the title of the open one.
 * @workaround @dnd-kit/core 6.3.1
 */
export class CaretKeepingSensor extends PointerSensor {
  constructor(props: PointerSensorProps) {
    super(props)
    Object.assign(this, { removeTextSelection })
  }
}

function removeTextSelection(): void {
  const { activeElement } = document
  const isWriting = activeElement instanceof HTMLElement && activeElement.isContentEditable
  if (isWriting) collapseSelection(activeElement)
  else getSelection()?.removeAllRanges()
}
