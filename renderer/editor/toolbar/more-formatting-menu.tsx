import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import SourceCodeIcon from '@hugeicons/core-free-icons/SourceCodeIcon'
import TextSubscriptIcon from '@hugeicons/core-free-icons/TextSubscriptIcon'
import TextSuperscriptIcon from '@hugeicons/core-free-icons/TextSuperscriptIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ChainedCommands, Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { ToolbarMenuContent } from './choice-menu'
import { ToolbarButton } from './editor-toolbar'
import { openMenuAction } from './menu-action'

const furtherMarks = [
  {
    mark: 'code',
    text: 'editor.formatting.inlineCode',
    icon: SourceCodeIcon,
    toggle: (chain: ChainedCommands) => chain.toggleCode(),
  },
  {
    mark: 'subscript',
    text: 'editor.formatting.subscript',
    icon: TextSubscriptIcon,
    toggle: (chain: ChainedCommands) => chain.toggleSubscript(),
  },
  {
    mark: 'superscript',
    text: 'editor.formatting.superscript',
    icon: TextSuperscriptIcon,
    toggle: (chain: ChainedCommands) => chain.toggleSuperscript(),
  },
] as const

/** Less common marks. The menu stays open, since they may be combined. */
export function MoreFormattingMenu({ editor }: { readonly editor: Editor }) {
  const { t } = useTranslation()
  const active = useEditorState({
    editor,
    selector: ({ editor }) =>
      furtherMarks.map(({ mark }) => mark).filter(mark => editor.isActive(mark)),
  })
  return (
    <DropdownMenu>
      <ToolbarButton
        opens={DropdownMenuTrigger}
        icon={MoreHorizontalIcon}
        tooltip={t('common.shared.moreOptions')}
        aria-label={t('tooltips.editor.moreFormattingOptions')}
        data-active={active.length > 0 || undefined}
      />
      <ToolbarMenuContent editor={editor} align="end">
        {furtherMarks.map(({ mark, text, icon, toggle }) => (
          <DropdownMenuCheckboxItem
            key={mark}
            checked={active.includes(mark)}
            onCheckedChange={() => toggle(openMenuAction(editor)).run()}
          >
            <LineIcon icon={icon} />
            {t(text)}
          </DropdownMenuCheckboxItem>
        ))}
      </ToolbarMenuContent>
    </DropdownMenu>
  )
}
