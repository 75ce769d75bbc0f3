import LetterSpacingIcon from '@hugeicons/core-free-icons/LetterSpacingIcon'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { getBlockSpacing } from '../extensions/formatting/block-spacing'
import { ChoiceRow } from './choice-row'
import { DefaultMarker } from './default-marker'
import { menuAction } from './menu-action'
import { ToolbarPopover } from './toolbar-popover'

/** In em. Null is the spacing that the font has by itself. */
const LETTER_SPACINGS = [-0.05, -0.025, null, 0.025, 0.05, 0.1, 0.15, 0.2]

const formatSpacing = (em: number) => `${em > 0 ? '+' : ''}${Number((em * 100).toFixed(1))}%`

export function LetterSpacingMenu({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  return (
    <ToolbarPopover
      editor={editor}
      name={t('editor.formatting.letterSpacing')}
      icon={LetterSpacingIcon}
    >
      {close => <LetterSpacingList editor={editor} close={close} />}
    </ToolbarPopover>
  )
}

function LetterSpacingList({ editor, close }: { readonly editor: Editor; close: () => void }) {
  const current = useEditorState({
    editor,
    selector: ({ editor }) => getBlockSpacing(editor).letterSpacing,
  })
  return LETTER_SPACINGS.map(letterSpacing => (
    <ChoiceRow
      key={letterSpacing}
      isChosen={letterSpacing === current}
      onClick={() => {
        menuAction(editor).setBlockSpacing({ letterSpacing }).run()
        close()
      }}
    >
      {formatSpacing(letterSpacing ?? 0)} {letterSpacing === null && <DefaultMarker />}
    </ChoiceRow>
  ))
}
