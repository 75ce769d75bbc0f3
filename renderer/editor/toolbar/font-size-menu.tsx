import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { getChosenStyle } from '../extensions/formatting/text-style'
import { ChoiceRow } from './choice-row'
import { DefaultMarker } from './default-marker'
import { useInheritedLabel } from './editor-style-store'
import { openMenuAction } from './menu-action'
import { ToolbarPopover } from './toolbar-popover'

const FONT_SIZES_PX = [12, 14, 16, 18, 20, 22, 24, 28, 32, 40, 48]

const sizeLabel = (size: string) => size.replace(/px$/, '')
const sizeOfText = ({ fontSize }: CSSStyleDeclaration) =>
  fontSize && String(Math.round(Number.parseFloat(fontSize)))

type Props = {
  readonly editor: Editor
  readonly onDefaultFontSizeChange?: (sizePx: number) => void
}

/** The menu stays open, so that several sizes can be tried. */
export function FontSizeMenu({ editor, onDefaultFontSizeChange }: Props) {
  const { t } = useTranslation()
  const current = useEditorState({
    editor,
    selector: ({ editor }) => getChosenStyle(editor, 'fontSize'),
  })
  const inherited = useInheritedLabel(editor, sizeOfText)
  const label = current === null ? inherited : sizeLabel(current)
  // a pasted size may have another unit, whose number can't be compared
  const sizePx = Number(label)
  return (
    <ToolbarPopover
      editor={editor}
      name={t('common.fontSize')}
      value={label ?? t('common.fontSize')}
    >
      {() => (
        <>
          <ChoiceRow
            isChosen={current === null}
            onClick={() => openMenuAction(editor).unsetFontSize().run()}
          >
            {inherited} <DefaultMarker />
          </ChoiceRow>
          {FONT_SIZES_PX.map(size => (
            <ChoiceRow
              key={size}
              isChosen={current === `${size}px`}
              onClick={() => openMenuAction(editor).setFontSize(`${size}px`).run()}
            >
              {size}
            </ChoiceRow>
          ))}
          {onDefaultFontSizeChange && sizePx > 0 && (
            <>
              <hr className="menu-separator border-0" />
              <ChoiceRow onClick={() => onDefaultFontSizeChange(sizePx)}>
                {t('editor.formatting.setDefaultFontSize', { size: label ?? '' })}
              </ChoiceRow>
            </>
          )}
        </>
      )}
    </ToolbarPopover>
  )
}
