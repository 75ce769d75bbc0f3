import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { BLOCK_TYPES, turnInto } from './block-types'
import { ToolbarButton } from './editor-toolbar'
import { BELOW_TOOLBAR } from './toolbar-popover'

/** Turns the block with the caret into another kind. A title stays a title. */
export function TurnIntoMenu({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  const current = useEditorState({
    editor,
    selector: ({ editor }) =>
      editor.isActive('entityHeading') ? null : activeBlockType(editor).name,
  })
  if (current === null) return null
  const { icon } = BLOCK_TYPES.find(({ name }) => name === current)!
  return (
    <DropdownMenu>
      <ToolbarButton
        opens={DropdownMenuTrigger}
        icon={icon}
        tooltip={t('common.shared.turnInto')}
      />
      <DropdownMenuContent sideOffset={BELOW_TOOLBAR} finalFocus={() => editor.view.dom}>
        <DropdownMenuRadioGroup value={current}>
          {BLOCK_TYPES.map(type => (
            <DropdownMenuRadioItem
              key={type.name}
              value={type.name}
              closeOnClick
              onClick={() => turnInto(editor, type)}
            >
              <LineIcon icon={type.icon} />
              {type.label}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

const activeBlockType = (editor: Editor) =>
  BLOCK_TYPES.find(({ isActive }) => isActive(editor)) ?? BLOCK_TYPES[0]!
