import TextInitialIcon from '@hugeicons/core-free-icons/TextInitialIcon'
import { DropdownMenu, DropdownMenuTrigger } from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { DROP_CAP_LINE_COUNTS } from '@shared/typography/drop-cap'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { useState } from 'react'
import { canHaveDropCap, getDropCapLines } from '../extensions/formatting/drop-cap'
import { ChoiceMenuContent } from './choice-menu'
import { ToolbarButton } from './editor-toolbar'
import { menuAction } from './menu-action'
import { SplitButton } from './split-button'

/** The large first letter of a paragraph; for other blocks there is nothing to choose. */
export function DropCapControl({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const { isOffered, lines } = useEditorState({
    editor,
    selector: ({ editor }) => ({
      isOffered: canHaveDropCap(editor),
      lines: getDropCapLines(editor),
    }),
  })
  if (!isOffered) return null
  const choices = DROP_CAP_LINE_COUNTS.map(count => ({
    value: count,
    label: t('editor.formatting.dropCap.lines', { count }),
  }))
  return (
    <DropdownMenu open={isOpen} onOpenChange={setOpen}>
      <SplitButton
        menuName={t('editor.formatting.dropCap.name')}
        menuTrigger={DropdownMenuTrigger}
        isActive={isOpen || lines !== null}
      >
        <ToolbarButton
          icon={TextInitialIcon}
          tooltip={t(`editor.formatting.dropCap.${lines === null ? 'enable' : 'disable'}`)}
          aria-pressed={lines !== null}
          onClick={() => menuAction(editor).toggleDropCap().run()}
        />
      </SplitButton>
      <ChoiceMenuContent
        editor={editor}
        choices={choices}
        current={lines}
        onChoose={count => menuAction(editor).setDropCapLines(count).run()}
      />
    </DropdownMenu>
  )
}
