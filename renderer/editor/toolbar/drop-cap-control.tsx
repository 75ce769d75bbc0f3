import TextInitialIcon from '@hugeicons/core-free-icons/TextInitialIcon'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/dropdown-menu'
import { DROP_CAP_LINE_COUNTS } from '@shared/drop-cap'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { useState } from 'react'
import { getDropCapLines } from '../extensions/formatting/drop-cap'
import { ToolbarButton } from './editor-toolbar'
import { menuAction } from './menu-action'
import { SplitButton } from './split-button'
import { BELOW_TOOLBAR } from './toolbar-popover'

/** The large first letter of a paragraph; for other blocks there is nothing to choose. */
export function DropCapControl({ editor }: { readonly editor: Editor }) {
  const [isOpen, setOpen] = useState(false)
  const { isOffered, lines } = useEditorState({
    editor,
    selector: ({ editor }) => ({
      isOffered: editor.state.selection.$from.parent.type.name === 'paragraph',
      lines: getDropCapLines(editor),
    }),
  })
  if (!isOffered) return null
  return (
    <DropdownMenu open={isOpen} onOpenChange={setOpen}>
      <SplitButton
        menuName="Drop cap"
        menuTrigger={DropdownMenuTrigger}
        isActive={isOpen || lines !== null}
      >
        <ToolbarButton
          icon={TextInitialIcon}
          tooltip={lines === null ? 'Enable drop cap' : 'Disable drop cap'}
          aria-pressed={lines !== null}
          onClick={() => menuAction(editor).toggleDropCap().run()}
        />
      </SplitButton>
      <DropdownMenuContent sideOffset={BELOW_TOOLBAR} finalFocus={() => editor.view.dom}>
        <DropdownMenuRadioGroup value={lines}>
          {DROP_CAP_LINE_COUNTS.map(count => (
            <DropdownMenuRadioItem
              key={count}
              value={count}
              closeOnClick
              onClick={() => menuAction(editor).setDropCapLines(count).run()}
            >
              {count} lines
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
