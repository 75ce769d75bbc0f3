import type { EditorMenuProps } from '../host/editor-props'
import { DetailsBubbleMenu } from './blocks/details-bubble-menu'
import { DividerBubbleMenu } from './blocks/divider-bubble-menu'
import { ImageBubbleMenu } from './blocks/image-bubble-menu'
import { TableBubbleMenu } from './blocks/table-bubble-menu'
import { SelectionBubbleMenu } from './selection/selection-bubble-menu'
import { useWriterPresence } from './use-writer-presence'

type Props = EditorMenuProps & {
  /** False where a fixed toolbar already offers what the menu over a selection would. */
  readonly showFormattingToolbar: boolean
}

/** All that floats over a text while it is written. Mounted once for each editor that can be edited. */
export function EditorMenus({ showFormattingToolbar, ...menuProps }: Props) {
  const { editor } = menuProps
  const { isPresent, focusHandlers } = useWriterPresence(editor)
  return (
    <div className="contents" {...focusHandlers}>
      {isPresent && (
        <>
          <DetailsBubbleMenu editor={editor} />
          <TableBubbleMenu editor={editor} />
          <DividerBubbleMenu editor={editor} />
          <ImageBubbleMenu editor={editor} />
          <SelectionBubbleMenu {...menuProps} showFormattingToolbar={showFormattingToolbar} />
        </>
      )}
    </div>
  )
}
