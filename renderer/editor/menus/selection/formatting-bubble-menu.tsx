import HeadingIcon from '@hugeicons/core-free-icons/HeadingIcon'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { TextAlignmentDropdown } from '../../toolbar/alignment-menu'
import { EditorToolbar, FormattingGroup, ToolbarLine } from '../../toolbar/editor-toolbar'
import { ClearFormattingButton, MarkToggles } from '../../toolbar/formatting-toolbar'
import { menuAction } from '../../toolbar/menu-action'
import { TextColorMenu } from '../../toolbar/text-color-menu'
import { ToolbarToggle } from '../../toolbar/toolbar-toggle'
import { TextBubbleMenu } from './text-bubble-menu'

type Props = { readonly editor: Editor; readonly isHeldBack: boolean }

/** The few controls that a note needs, over its selected words. */
export function FormattingBubbleMenu({ editor, isHeldBack }: Props) {
  const { t } = useTranslation()
  const toggleHeading = () => {
    const action = menuAction(editor)
    if (editor.isActive('heading')) action.setParagraph().run()
    else action.toggleHeading({ level: 2 }).run()
  }
  return (
    <TextBubbleMenu editor={editor} isHeldBack={isHeldBack}>
      <EditorToolbar editor={editor} label={t('editor.formatting.toolbar')}>
        <ToolbarToggle
          editor={editor}
          of="heading"
          name={t('tooltips.editor.heading')}
          icon={HeadingIcon}
          onToggle={toggleHeading}
        />
        <ToolbarLine />
        <FormattingGroup editor={editor} of="words">
          <MarkToggles editor={editor} />
        </FormattingGroup>
        <ToolbarLine />
        <FormattingGroup editor={editor} of="lines">
          <TextAlignmentDropdown editor={editor} />
        </FormattingGroup>
        <ToolbarLine />
        <FormattingGroup editor={editor} of="words">
          <TextColorMenu editor={editor} />
        </FormattingGroup>
        <ClearFormattingButton editor={editor} isHiddenWhenPlain />
      </EditorToolbar>
    </TextBubbleMenu>
  )
}
