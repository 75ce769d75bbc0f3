/*
 * Offers the alignment of the text and the indent of first lines in one toolbar popover. Both
 * parts read their current value from the editor through a selector, so the marked row follows the
 * selection, and both write by running a command chain on the editor. An alignment is set as
 * chosen and closes the popover, while an indent style can also be taken back and leaves the
 * popover to its own rules.
 */
import TextAlignCenterIcon from '@hugeicons/core-free-icons/TextAlignCenterIcon'
import TextAlignJustifyIcon from '@hugeicons/core-free-icons/TextAlignJustifyCenterIcon'
import TextAlignLeftIcon from '@hugeicons/core-free-icons/TextAlignLeftIcon'
import TextAlignRightIcon from '@hugeicons/core-free-icons/TextAlignRightIcon'
import TextIndentLessIcon from '@hugeicons/core-free-icons/TextIndentLessIcon'
import TextIndentMoreIcon from '@hugeicons/core-free-icons/TextIndentMoreIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PARAGRAPH_INDENT_STYLES } from '@shared/typography/paragraph-indent-types'
import { TEXT_ALIGNMENTS } from '@shared/typography/text-alignments'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { getFirstLineIndentState } from '../extensions/formatting/first-line-indent'
import { getTextAlign } from '../extensions/formatting/text-align'
import { ChoiceRow } from './choice-row'
import { menuAction, openMenuAction } from './menu-action'
import { ToolbarPopover } from './toolbar-popover'

/**
 * The rows look up their icon and text here by the values of `TEXT_ALIGNMENTS`, so each of those
 * needs an entry. Three texts are shared with the alignment of images: rewording them there
 * changes this menu too.
 */
const alignments = {
  left: { icon: TextAlignLeftIcon, text: 'tooltips.image.align.left' },
  center: { icon: TextAlignCenterIcon, text: 'tooltips.image.align.center' },
  right: { icon: TextAlignRightIcon, text: 'tooltips.image.align.right' },
  justify: { icon: TextAlignJustifyIcon, text: 'common.justify' },
} as const

const FIRST_LINE_INDENT_ICONS = { indent: TextIndentMoreIcon, flush: TextIndentLessIcon } as const

type Props = { readonly editor: Editor }

/** How lines are set: to which side, and whether the first one is indented. */
export function TextAlignmentDropdown({ editor }: Props) {
  const { t } = useTranslation()
  // Where there is no current value, the button shows the icon for left but no row is marked,
  // since the rows compare with the value itself.
  const current = useEditorState({
    editor,
    selector: ({ editor }) => getTextAlign(editor.state),
  })
  return (
    <ToolbarPopover
      editor={editor}
      name={t('editor.alignment.trigger')}
      icon={alignments[current ?? 'left'].icon}
    >
      {close => (
        <>
          {TEXT_ALIGNMENTS.map(value => (
            <ChoiceRow
              key={value}
              icon={<LineIcon icon={alignments[value].icon} />}
              isChosen={value === current}
              onClick={() => {
                menuAction(editor).setTextAlign(value).run()
                close()
              }}
            >
              {t(alignments[value].text)}
            </ChoiceRow>
          ))}
          <hr className="menu-separator border-0" />
          <FirstLineIndentControl editor={editor} />
        </>
      )}
    </ToolbarPopover>
  )
}

/** Choosing the current value again removes it, so that the writer's general setting applies. */
export function FirstLineIndentControl({ editor }: Props) {
  const { t } = useTranslation()
  const { canOverride, override } = useEditorState({
    editor,
    selector: ({ editor }) => getFirstLineIndentState(editor),
  })
  // With `indent` as the override, a click on indent sends null and a click on flush sends
  // `flush`. A row is marked only for an override, so a style that comes from the general setting
  // shows no mark.
  return PARAGRAPH_INDENT_STYLES.map(style => (
    <ChoiceRow
      key={style}
      icon={<LineIcon icon={FIRST_LINE_INDENT_ICONS[style]} />}
      isChosen={style === override}
      disabled={!canOverride}
      onClick={() =>
        openMenuAction(editor)
          .setFirstLineIndent(style === override ? null : style)
          .run()
      }
    >
      {t(`editor.alignment.firstLineIndent.${style}`)}
    </ChoiceRow>
  ))
}
