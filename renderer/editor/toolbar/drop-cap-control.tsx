import TextInitialIcon from '@hugeicons/core-free-icons/TextInitialIcon'
import { DropdownMenu, DropdownMenuTrigger } from '@pages/foundation/kit/dropdown-menu'
import { DROP_CAP_LINE_COUNTS } from '@shared/drop-cap'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { useState } from 'react'
import { getDropCapLines } from '../extensions/formatting/drop-cap'
import { ChoiceMenuContent } from './choice-menu'
import { ToolbarButton } from './editor-toolbar'
import { menuAction } from './menu-action'
import { SplitButton } from './split-button'

const choices = DROP_CAP_LINE_COUNTS.map(value => ({ value, label: `${value} lines` }))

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
      <ChoiceMenuContent
        editor={editor}
        choices={choices}
        current={lines}
        onChoose={count => menuAction(editor).setDropCapLines(count).run()}
      />
    </DropdownMenu>
  )
}
