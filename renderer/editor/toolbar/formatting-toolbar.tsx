import Image01Icon from '@hugeicons/core-free-icons/Image01Icon'
import LeftToRightBlockQuoteIcon from '@hugeicons/core-free-icons/LeftToRightBlockQuoteIcon'
import MinusSignIcon from '@hugeicons/core-free-icons/MinusSignIcon'
import TextBoldIcon from '@hugeicons/core-free-icons/TextBoldIcon'
import TextClearIcon from '@hugeicons/core-free-icons/TextClearIcon'
import TextItalicIcon from '@hugeicons/core-free-icons/TextItalicIcon'
import TextStrikethroughIcon from '@hugeicons/core-free-icons/TextStrikethroughIcon'
import TextUnderlineIcon from '@hugeicons/core-free-icons/TextUnderlineIcon'
import { formatShiftShortcut, formatShortcut } from '@pages/foundation/format/shortcuts'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import type { ReactNode } from 'react'
import { endOfTitle } from '../extensions/title/title-block'
import type { EditorMenuProps } from '../host/editor-props'
import { TextAlignmentDropdown } from './alignment-menu'
import { BlockSpacingMenu } from './block-spacing-menu'
import { clearFormatting, hasClearableMarks } from './clearable-marks'
import { CreateMenu } from './create-menu'
import { DropCapControl } from './drop-cap-control'
import { EditorToolbar, FormattingGroup, ToolbarButton, ToolbarLine } from './editor-toolbar'
import { FontFamilyMenu } from './font-family-menu'
import { FontSizeMenu } from './font-size-menu'
import { LetterSpacingMenu } from './letter-spacing-menu'
import { menuAction } from './menu-action'
import { MoreFormattingMenu } from './more-formatting-menu'
import { TextColorMenu } from './text-color-menu'
import { ToolbarToggle } from './toolbar-toggle'
import { TurnIntoMenu } from './turn-into-menu'

type Props = Omit<EditorMenuProps, 'projectId' | 'currentEntity'> & {
  readonly showInsertActions?: boolean
  readonly showTurnInto?: boolean
  readonly onColorMenuOpenChange?: (isOpen: boolean) => void
  /** Stands after all others. */
  readonly children?: ReactNode
}

/** The row of formatting controls, in the fixed toolbar and in the menu over a selection. */
export function FormattingToolbar({
  editor,
  showInsertActions = false,
  showTurnInto = true,
  noteAnchorsLocked,
  onOpenImageSelector,
  onSplitSegment,
  onSplitAtCaret,
  onColorMenuOpenChange,
  onDefaultFontSizeChange,
  children,
}: Props) {
  const { t } = useTranslation()
  return (
    <EditorToolbar editor={editor} label={t('editor.formatting.toolbar')}>
      {showInsertActions && (
        <>
          <InsertActions editor={editor} onOpenImageSelector={onOpenImageSelector} />
          <CreateMenu
            editor={editor}
            noteAnchorsLocked={noteAnchorsLocked}
            onSplitSegment={onSplitSegment}
            onSplitAtCaret={onSplitAtCaret}
          />
          <ToolbarLine />
        </>
      )}
      {showTurnInto && <TurnIntoMenu editor={editor} />}
      <FormattingGroup editor={editor} of="words">
        <FontFamilyMenu editor={editor} />
        <FontSizeMenu editor={editor} onDefaultFontSizeChange={onDefaultFontSizeChange} />
      </FormattingGroup>
      <ToolbarLine />
      <FormattingGroup editor={editor} of="lines">
        <LetterSpacingMenu editor={editor} />
        <TextAlignmentDropdown editor={editor} />
        <BlockSpacingMenu editor={editor} />
      </FormattingGroup>
      <ToolbarLine />
      <FormattingGroup editor={editor} of="words">
        <MarkToggles editor={editor} />
        <TextColorMenu editor={editor} onOpenChange={onColorMenuOpenChange} />
      </FormattingGroup>
      <FormattingGroup editor={editor} of="blocks">
        <DropCapControl editor={editor} />
        <ClearFormattingButton editor={editor} />
        <MoreFormattingMenu editor={editor} />
      </FormattingGroup>
      {children}
    </EditorToolbar>
  )
}

type ControlProps = { readonly editor: Editor }

function InsertActions({
  editor,
  onOpenImageSelector,
}: ControlProps & Pick<Props, 'onOpenImageSelector'>) {
  const { t } = useTranslation()
  // a block would cut the title in two
  const disabled = useEditorState({
    editor,
    selector: ({ editor: { state } }) => state.selection.from < endOfTitle(state.doc),
  })
  return (
    <>
      {onOpenImageSelector && (
        <ToolbarButton
          icon={Image01Icon}
          tooltip={t('common.image')}
          disabled={disabled}
          onClick={() => {
            editor.commands.focus()
            onOpenImageSelector()
          }}
        />
      )}
      <ToolbarToggle
        editor={editor}
        of="blockquote"
        name={t('editor.formatting.quote')}
        icon={LeftToRightBlockQuoteIcon}
        shortcut={formatShiftShortcut('B')}
        disabled={disabled}
        onToggle={() => menuAction(editor).toggleBlockquote().run()}
      />
      <ToolbarButton
        icon={MinusSignIcon}
        tooltip={t('editor.formatting.divider')}
        disabled={disabled}
        onClick={() => menuAction(editor).setHorizontalRule().run()}
      />
    </>
  )
}

const marks = [
  { mark: 'bold', text: 'tooltips.editor.bold', icon: TextBoldIcon, letter: 'B' },
  { mark: 'italic', text: 'tooltips.editor.italic', icon: TextItalicIcon, letter: 'I' },
  { mark: 'underline', text: 'tooltips.editor.underline', icon: TextUnderlineIcon, letter: 'U' },
  { mark: 'strike', text: 'tooltips.editor.strikethrough', icon: TextStrikethroughIcon },
] as const

export function MarkToggles({ editor }: ControlProps) {
  const { t } = useTranslation()
  return marks.map(({ mark, text, icon, ...keys }) => (
    <ToolbarToggle
      key={mark}
      editor={editor}
      of={mark}
      name={t(text)}
      icon={icon}
      shortcut={'letter' in keys ? formatShortcut(keys.letter) : undefined}
      onToggle={() => menuAction(editor).toggleMark(mark).run()}
    />
  ))
}

type ClearFormattingButtonProps = ControlProps & {
  /** A small bar leaves out controls that have no effect. */
  readonly isHiddenWhenPlain?: boolean
}

export function ClearFormattingButton({
  editor,
  isHiddenWhenPlain = false,
}: ClearFormattingButtonProps) {
  const { t } = useTranslation()
  const canClear = useEditorState({
    editor,
    selector: ({ editor }) => hasClearableMarks(editor),
  })
  if (!canClear && isHiddenWhenPlain) return null
  return (
    <>
      <ToolbarLine />
      <ToolbarButton
        icon={TextClearIcon}
        tooltip={t('tooltips.editor.clearFormatting')}
        disabled={!canClear}
        onClick={() => clearFormatting(menuAction(editor)).run()}
      />
    </>
  )
}
