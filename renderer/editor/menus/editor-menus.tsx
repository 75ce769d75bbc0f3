import { useEditorViewPreferences } from '@pages/foundation/data/preferences/editor-preferences'
import type { EditorMenuProps } from '../host/editor-props'
import { useNameSuggestions } from '../mentions/use-name-suggestions'
import { BlockDragHandle } from './block-handle/block-drag-handle'
import { DecorationBubbleMenu } from './blocks/decoration-bubble-menu'
import { DetailsBubbleMenu } from './blocks/details-bubble-menu'
import { DividerBubbleMenu } from './blocks/divider-bubble-menu'
import { ImageBubbleMenu } from './blocks/image-bubble-menu'
import { TableBubbleMenu } from './blocks/table-bubble-menu'
import { MentionPicker } from './mention/mention-picker'
import { FormattingBubbleMenu } from './selection/formatting-bubble-menu'
import { SelectionBubbleMenu } from './selection/selection-bubble-menu'
import { SlashMenu } from './slash/slash-menu'
import { useIsSelecting } from './use-is-selecting'
import { useWriterPresence } from './use-writer-presence'

type Props = EditorMenuProps & {
  /** Notes have one small menu; other texts have all of them. */
  readonly isCompact: boolean
  readonly showBubbleMenus: boolean
  /** False where a fixed toolbar already offers what the menu over a selection would. */
  readonly showFormattingToolbar: boolean
}

/** All menus that float over a text. Mounted once for each editable editor. */
export function EditorMenus({
  isCompact,
  showBubbleMenus,
  showFormattingToolbar,
  ...menuProps
}: Props) {
  const { editor, projectId } = menuProps
  const { isPresent, focusHandlers } = useWriterPresence(editor)
  const isHeldBack = useIsSelecting(editor)
  const { data: preferences } = useEditorViewPreferences(projectId)
  useNameSuggestions(menuProps, isPresent && (preferences?.conceptLinkSuggestions ?? true))
  const areBubblesShown = showBubbleMenus && isPresent
  return (
    <div className="contents" {...focusHandlers}>
      {isPresent && projectId !== null && <MentionPicker editor={editor} projectId={projectId} />}
      {!isCompact && (
        <>
          <BlockDragHandle editor={editor} />
          {isPresent && <SlashMenu editor={editor} projectId={projectId} />}
        </>
      )}
      {areBubblesShown && isCompact && (
        <FormattingBubbleMenu editor={editor} isHeldBack={isHeldBack} />
      )}
      {areBubblesShown && !isCompact && (
        <>
          <DetailsBubbleMenu editor={editor} />
          <TableBubbleMenu editor={editor} />
          <DividerBubbleMenu editor={editor} />
          <ImageBubbleMenu editor={editor} />
          <DecorationBubbleMenu editor={editor} />
        </>
      )}
      {showBubbleMenus && !isCompact && (
        <SelectionBubbleMenu
          {...menuProps}
          isPresent={isPresent}
          showFormattingToolbar={showFormattingToolbar}
          isHeldBack={isHeldBack}
        />
      )}
    </div>
  )
}
