import type { EditorMenuProps } from '../host/editor-props'
import { SelectionBubbleMenu } from './selection/selection-bubble-menu'
import { useWriterPresence } from './use-writer-presence'

type Props = EditorMenuProps & {
  /** False where a fixed toolbar already offers what the menu over a selection would. */
  readonly showFormattingToolbar: boolean
}

/** All that floats over a text while it is written. Mounted once for each editor that can be edited. */
export function EditorMenus({ showFormattingToolbar, ...menuProps }: Props) {
  const { isPresent, focusHandlers } = useWriterPresence(menuProps.editor)
  return (
    <div className="contents" {...focusHandlers}>
      {isPresent && (
        <SelectionBubbleMenu {...menuProps} showFormattingToolbar={showFormattingToolbar} />
      )}
    </div>
  )
}
