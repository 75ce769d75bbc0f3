import { useFontCatalogue } from '@pages/foundation/fonts/use-font-catalogue'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { getChosenStyle } from '../extensions/formatting/text-style'
import { ChoiceRow } from './choice-row'
import { DefaultMarker } from './default-marker'
import { useInheritedLabel } from './editor-style-store'
import { menuAction } from './menu-action'
import { ToolbarPopover } from './toolbar-popover'

/** The first family of a CSS list, as the font list writes it. */
const firstFamily = ({ fontFamily }: { readonly fontFamily: string }) =>
  fontFamily.split(',')[0]?.replace(/["']/g, '').trim()

export function FontFamilyMenu({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  // fonts are stored by family, so a custom font and a built-in one with the same name are the same
  const fonts = [...new Map(useFontCatalogue().map(font => [font.name, font])).values()]
  const current = useEditorState({
    editor,
    selector: ({ editor }) => getChosenStyle(editor, 'fontFamily'),
  })
  const inheritedFamily = useInheritedLabel(editor, firstFamily) ?? t('tooltips.editor.fontFamily')
  // the setting "Monospace" has no fixed font
  const inherited = inheritedFamily === 'ui-monospace' ? t('footer.monospace') : inheritedFamily
  // by name: a font that was copied comes back without its quotes
  const chosen = current && firstFamily({ fontFamily: current })
  return (
    <ToolbarPopover
      editor={editor}
      name={t('tooltips.editor.fontFamily')}
      value={chosen || inherited}
      className="max-h-[min(var(--available-height),24rem)] w-56"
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
          {fonts.map(({ id, name, variable }) => (
            <ChoiceRow
              key={id}
              isChosen={name === chosen}
              style={{ fontFamily: variable }}
              onClick={() => {
                menuAction(editor).setFontFamily(variable).run()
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
