import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { isMac } from '@pages/foundation/format/shortcuts'
import type { KeyboardEvent, PointerEvent, RefObject } from 'react'

const isEditable = (target: EventTarget) =>
  target instanceof HTMLElement &&
  (target.isContentEditable || target.matches('input, textarea, select'))

const isSelectAll = ({ key, ctrlKey, metaKey, altKey, shiftKey }: KeyboardEvent) =>
  key.toLowerCase() === 'a' && (isMac() ? metaKey : ctrlKey) && !altKey && !shiftKey

/** Makes the empty page around a text behave like the text. */
export function useWritingSurfaceFocus(handle: RefObject<EditorHandle | null>, enabled = true) {
  return {
    /** A press beside the text leaves the caret where it is. */
    focusWritingSurface: (event: PointerEvent<HTMLElement>) => {
      if (!enabled || event.button !== 0 || event.target !== event.currentTarget) return
      // The scroll bar belongs to the surface too.
      if (event.nativeEvent.offsetX >= event.currentTarget.clientWidth) return
      event.preventDefault()
      handle.current?.getEditor()?.commands.focus(null, { scrollIntoView: false })
    },
    selectAllFromSurface: (event: KeyboardEvent<HTMLElement>) => {
      if (!enabled || !isSelectAll(event) || isEditable(event.target)) return
      event.preventDefault()
      event.stopPropagation()
      handle.current?.getEditor()?.chain().focus().selectAll().run()
    },
  }
}
