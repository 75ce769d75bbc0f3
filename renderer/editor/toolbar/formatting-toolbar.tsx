import TextBoldIcon from '@hugeicons/core-free-icons/TextBoldIcon'
import TextClearIcon from '@hugeicons/core-free-icons/TextClearIcon'
import TextItalicIcon from '@hugeicons/core-free-icons/TextItalicIcon'
import TextStrikethroughIcon from '@hugeicons/core-free-icons/TextStrikethroughIcon'
import TextUnderlineIcon from '@hugeicons/core-free-icons/TextUnderlineIcon'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import type { EditorMenuProps } from '../host/editor-props'
import { TextAlignmentDropdown } from './alignment-menu'
import { hasClearableMarks } from './clearable-marks'
import { EditorToolbar, ToolbarButton, ToolbarLine } from './editor-toolbar'
import { MarkToggle } from './mark-toggle'
import { menuAction } from './menu-action'
import { TurnIntoMenu } from './turn-into-menu'

type Props = Omit<EditorMenuProps, 'projectId' | 'currentEntity'> & {
  readonly showInsertActions?: boolean
  readonly showTurnInto?: boolean
  readonly onColorMenuOpenChange?: (isOpen: boolean) => void
}

/** The row of formatting controls, in the fixed toolbar and in the menu over a selection. */
export function FormattingToolbar({ editor, showTurnInto = true }: Props) {
  const { t } = useTranslation()
  return (
    <EditorToolbar editor={editor} label={t('tooltips.editor.moreFormattingOptions')}>
      {showTurnInto && <TurnIntoMenu editor={editor} />}
      <ToolbarLine />
      <TextAlignmentDropdown editor={editor} />
      <ToolbarLine />
      <MarkToggles editor={editor} />
      <ToolbarLine />
      <ClearFormattingButton editor={editor} />
    </EditorToolbar>
  )
}

export function MarkToggles({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  return (
    <>
      <MarkToggle
        editor={editor}
        mark="bold"
        name={t('tooltips.editor.bold')}
        icon={TextBoldIcon}
        shortcutKey="B"
      />
      <MarkToggle
        editor={editor}
        mark="italic"
        name={t('tooltips.editor.italic')}
        icon={TextItalicIcon}
        shortcutKey="I"
      />
      <MarkToggle
        editor={editor}
        mark="underline"
        name={t('tooltips.editor.underline')}
        icon={TextUnderlineIcon}
        shortcutKey="U"
      />
      <MarkToggle
        editor={editor}
        mark="strike"
        name={t('tooltips.editor.strikethrough')}
        icon={TextStrikethroughIcon}
      />
    </>
  )
}

function ClearFormattingButton({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  const canClear = useEditorState({
    editor,
    selector: ({ editor }) => hasClearableMarks(editor.state),
  })
  return (
    <ToolbarButton
      icon={TextClearIcon}
      tooltip={t('tooltips.editor.clearFormatting')}
      disabled={!canClear}
      onClick={() => menuAction(editor).unsetAllMarks().run()}
    />
  )
}
