import Image01Icon from '@hugeicons/core-free-icons/Image01Icon'
import LayoutGridIcon from '@hugeicons/core-free-icons/LayoutGridIcon'
import LinkSquare02Icon from '@hugeicons/core-free-icons/LinkSquare02Icon'
import MinusSignIcon from '@hugeicons/core-free-icons/MinusSignIcon'
import TableIcon from '@hugeicons/core-free-icons/TableIcon'
import type { IconSvgElement } from '@hugeicons/react'
import type { Translate } from '@pages/foundation/texts/text-keys'
import type { ChainedCommands, Editor, Range } from '@tiptap/core'
import { markProgramEdit } from '../../extensions/program-edit'
import { blockTypeNamed } from '../../toolbar/block-types'
import { menuAction } from '../../toolbar/menu-action'

export const SLASH_GROUPS = ['basic', 'insert', 'upload'] as const

/** What a command opens that has more to ask. */
export type SlashPanel = 'blocks' | 'externalLink'

export type SlashItem = {
  readonly id: string
  readonly title: string
  readonly description: string
  readonly group: (typeof SLASH_GROUPS)[number]
  readonly icon: IconSvgElement
  readonly keywords?: readonly string[]
  readonly opens?: SlashPanel
  readonly change?: (chain: ChainedCommands, editor: Editor) => ChainedCommands
}

const basic = (
  id: string,
  blockType: string,
  description: string,
  change: SlashItem['change'],
): SlashItem => {
  const { label: title, icon } = blockTypeNamed(blockType)
  return { id, title, description, group: 'basic', icon, change }
}

const headingDescriptions = [
  'Large section heading',
  'Medium section heading',
  'Small section heading',
  'Smaller section heading',
  'Smallest section heading',
  'Smallest section heading',
]

const basicItems: readonly SlashItem[] = [
  basic('text', 'paragraph', 'Just start writing with plain text', chain => chain.setParagraph()),
  ...headingDescriptions.map((description, index) =>
    basic(`heading_${index + 1}`, `heading${index + 1}`, description, chain =>
      chain.setNode('heading', { level: index + 1 }),
    ),
  ),
  basic('bullet_list', 'bulletList', 'Create a simple bullet list', chain =>
    chain.toggleBulletList(),
  ),
  basic('numbered_list', 'orderedList', 'Create a numbered list', chain =>
    chain.toggleOrderedList(),
  ),
  basic('task_list', 'taskList', 'Track tasks with a checklist', chain => chain.toggleTaskList()),
  basic('quote', 'blockquote', 'Capture a quote', chain => chain.toggleBlockquote()),
  basic('code_block', 'codeBlock', 'Display code with syntax highlighting', chain =>
    chain.toggleCodeBlock(),
  ),
]

/** Everything that can be typed after a slash. */
export const buildSlashItems = (t: Translate): readonly SlashItem[] => [
  {
    id: 'open-block-submenu',
    title: t('common.shared.insertBlock'),
    description: t('editor.slash.openSavedBlocksLibrary'),
    group: 'insert',
    keywords: ['snippet', 'template', 'saved', 'block', 'library'],
    icon: LayoutGridIcon,
    opens: 'blocks',
  },
  ...basicItems,
  {
    id: 'external_link',
    title: t('editor.slash.externalLink'),
    description: t('editor.slash.createExternalLink'),
    group: 'insert',
    keywords: ['web', 'url', 'external', 'source', 'link'],
    icon: LinkSquare02Icon,
    opens: 'externalLink',
  },
  {
    id: 'details',
    title: 'Details',
    description: 'Insert a collapsible details block',
    group: 'insert',
    keywords: ['accordion', 'disclosure', 'collapse', 'summary', 'toggle'],
    icon: blockTypeNamed('details').icon,
    change: chain => chain.setDetails(),
  },
  {
    id: 'divider',
    title: 'Divider',
    description: 'Visually divide content',
    group: 'insert',
    icon: MinusSignIcon,
    change: chain => chain.setHorizontalRule(),
  },
  {
    id: 'table',
    title: 'Table',
    description: 'Insert a table',
    group: 'insert',
    icon: TableIcon,
    change: chain => chain.insertTable({ rows: 3, cols: 3, withHeaderRow: true }),
  },
  {
    id: 'image',
    title: 'Image',
    description: 'Insert an image from your project',
    group: 'upload',
    icon: Image01Icon,
    change: (chain, { view }) =>
      chain.command(() =>
        view.dom.dispatchEvent(
          new CustomEvent('tiptap-open-image-selector', { bubbles: true, composed: true }),
        ),
      ),
  },
]

export function filterSlashItems(items: readonly SlashItem[], query: string): SlashItem[] {
  const wanted = query.toLowerCase().trim()
  return items.filter(({ title, description, keywords = [] }) =>
    [title, description, ...keywords].some(text => text.toLowerCase().includes(wanted)),
  )
}

/**
 * Begins what a command does: the typed word goes. That is the program's change, which writing that only
 * goes forward lets pass.
 */
export const slashAction = (editor: Editor, range: Range): ChainedCommands =>
  menuAction(editor)
    .deleteRange(range)
    .command(({ tr }) => Boolean(markProgramEdit(tr)))
