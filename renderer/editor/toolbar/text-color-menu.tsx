import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { changeBlock, decorationPlace } from '../menus/blocks/block-place'
import { type ChangeColor, EditorColorMenu } from './color/editor-color-menu'
import { menuAction } from './menu-action'

type Props = {
  readonly editor: Editor
  readonly onOpenChange?: (isOpen: boolean) => void
}

/** The text and highlight colours of selected text, or the colour of a selected ornament. */
export function TextColorMenu({ editor, onOpenChange }: Props) {
  const { t } = useTranslation()
  const { textColor, highlightColor } = useEditorState({
    editor,
    selector: ({ editor }) => ({
      textColor:
        editor.getAttributes(decorationPlace(editor.state) === null ? 'textStyle' : 'decoration')
          .color ?? null,
      highlightColor: editor.getAttributes('highlight').color ?? null,
    }),
  })
  const changeText: ChangeColor = (color, series) => {
    const ornament = decorationPlace(editor.state)
    if (ornament !== null) changeBlock(editor, ornament, { color }, series)
    else if (color) menuAction(editor, series).setColor(color).run()
    else menuAction(editor).unsetColor().run()
  }
  const changeHighlight: ChangeColor = (color, series) =>
    void (
      color
        ? menuAction(editor, series).setHighlight({ color })
        : menuAction(editor).unsetHighlight()
    ).run()
  return (
    <EditorColorMenu
      editor={editor}
      textColor={textColor}
      highlightColor={highlightColor}
      onTextColorChange={changeText}
      onHighlightColorChange={changeHighlight}
      textLabel={t('common.shared.textColor')}
      highlightLabel={t('topbarSettings.backgroundColor')}
      onOpenChange={onOpenChange}
    />
  )
}
