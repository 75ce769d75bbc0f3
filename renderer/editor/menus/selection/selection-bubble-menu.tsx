import type { EditorMenuProps } from '../../host/editor-props'
import { FormattingToolbar } from '../../toolbar/formatting-toolbar'
import { BubbleMenuHost } from '../bubble-menu-host'
import { rectOfText, selectedText } from './selected-text'

/** What can be done with selected words. */
export function SelectionBubbleMenu(props: EditorMenuProps) {
  return (
    <BubbleMenuHost editor={props.editor} getPlace={selectedText} getRect={rectOfText}>
      <FormattingToolbar {...props} />
    </BubbleMenuHost>
  )
}
