import { DropdownMenu, DropdownMenuTrigger } from '@pages/foundation/kit/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { BLOCK_TYPES, blockTypeNamed, turnInto } from './block-types'
import { ChoiceMenuContent } from './choice-menu'
import { ToolbarButton } from './editor-toolbar'

const choices = BLOCK_TYPES.map(({ name: value, label, icon }) => ({ value, label, icon }))

/** Turns the block with the caret into another kind. A title stays a title. */
export function TurnIntoMenu({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  const current = useEditorState({
    editor,
    selector: ({ editor }) =>
      editor.isActive('entityHeading')
        ? null
        : (BLOCK_TYPES.find(({ isActive }) => isActive(editor))?.name ?? 'paragraph'),
  })
  if (current === null) return null
  return (
    <DropdownMenu>
      <ToolbarButton
        opens={DropdownMenuTrigger}
        icon={blockTypeNamed(current).icon}
        tooltip={t('common.shared.turnInto')}
      />
      <ChoiceMenuContent
        editor={editor}
        choices={choices}
        current={current}
        onChoose={name => turnInto(editor, blockTypeNamed(name))}
      />
    </DropdownMenu>
  )
}
