import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { isInTitle } from '../extensions/title/title-block'
import { BLOCK_TYPES, blockTypeNamed, turnInto } from './block-types'
import { ToolbarMenuContent } from './choice-menu'
import { ToolbarButton } from './editor-toolbar'

/** Turns the block with the caret into another kind. It may be several at once: a heading in a quote. */
export function TurnIntoMenu({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  const active = useEditorState({
    editor,
    selector: ({ editor }) =>
      isInTitle(editor.state)
        ? null
        : BLOCK_TYPES.filter(({ isActive }) => isActive(editor.state)).map(({ name }) => name),
  })
  if (active === null) return null
  return (
    <DropdownMenu>
      <ToolbarButton
        opens={DropdownMenuTrigger}
        icon={blockTypeNamed(active[0] ?? 'paragraph').icon}
        tooltip={t('common.shared.turnInto')}
      />
      <ToolbarMenuContent editor={editor}>
        {BLOCK_TYPES.map(type => (
          <DropdownMenuCheckboxItem
            key={type.name}
            checked={active.includes(type.name)}
            closeOnClick
            onClick={() => turnInto(editor, type)}
          >
            <LineIcon icon={type.icon} />
            {type.label(t)}
          </DropdownMenuCheckboxItem>
        ))}
      </ToolbarMenuContent>
    </DropdownMenu>
  )
}
