import { BUNDLED_FONTS } from '@pages/foundation/fonts/font-catalog'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { ChoiceRow } from './choice-row'
import { DefaultMarker } from './default-marker'
import { useInheritedLabel } from './editor-style-store'
import { menuAction } from './menu-action'
import { ToolbarPopover } from './toolbar-popover'

/** The first family of a CSS list, as the font list writes it. */
const firstFamily = ({ fontFamily }: CSSStyleDeclaration) =>
  fontFamily.split(',')[0]?.replace(/["']/g, '').trim()

export function FontFamilyMenu({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  const current = useEditorState({
    editor,
    selector: ({ editor }): string | null => editor.getAttributes('textStyle').fontFamily ?? null,
  })
  const inherited = useInheritedLabel(editor, firstFamily) ?? t('tooltips.editor.fontFamily')
  const chosen = BUNDLED_FONTS.find(({ value }) => value === current)
  return (
    <ToolbarPopover
      editor={editor}
      name={t('tooltips.editor.fontFamily')}
      value={chosen?.name ?? current ?? inherited}
      className="w-56"
    >
      {close => (
        <>
          <ChoiceRow
            isChosen={current === null}
            onClick={() => {
              menuAction(editor).unsetFontFamily().run()
              close()
            }}
          >
            {inherited} <DefaultMarker />
          </ChoiceRow>
          {BUNDLED_FONTS.map(({ id, name, value }) => (
            <ChoiceRow
              key={id}
              isChosen={value === current}
              style={{ fontFamily: value }}
              onClick={() => {
                menuAction(editor).setFontFamily(value).run()
                close()
              }}
            >
              {name}
            </ChoiceRow>
          ))}
        </>
      )}
    </ToolbarPopover>
  )
}
