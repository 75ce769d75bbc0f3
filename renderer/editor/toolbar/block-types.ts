/*
 * Defines the types a block can have and changes blocks from one to another. Each type carries its
 * label, its icon, a test whether it is active and a change that adds commands to a chain without
 * running it. `turnInto` applies a type to the selection, `convertBlock` to a given block by
 * selecting its content first; both go through `changeTo`, which unfolds a summary where needed
 * and then runs the type's change. The names link it all: menus find a type by name, and
 * `blockTypeOf` derives the same names from nodes.
 */
import CheckListIcon from '@hugeicons/core-free-icons/CheckListIcon'
import Heading01Icon from '@hugeicons/core-free-icons/Heading01Icon'
import Heading02Icon from '@hugeicons/core-free-icons/Heading02Icon'
import Heading03Icon from '@hugeicons/core-free-icons/Heading03Icon'
import Heading04Icon from '@hugeicons/core-free-icons/Heading04Icon'
import Heading05Icon from '@hugeicons/core-free-icons/Heading05Icon'
import Heading06Icon from '@hugeicons/core-free-icons/Heading06Icon'
import LeftToRightBlockQuoteIcon from '@hugeicons/core-free-icons/LeftToRightBlockQuoteIcon'
import LeftToRightListBulletIcon from '@hugeicons/core-free-icons/LeftToRightListBulletIcon'
import LeftToRightListNumberIcon from '@hugeicons/core-free-icons/LeftToRightListNumberIcon'
import ListViewIcon from '@hugeicons/core-free-icons/ListViewIcon'
import ParagraphIcon from '@hugeicons/core-free-icons/ParagraphIcon'
import SourceCodeIcon from '@hugeicons/core-free-icons/SourceCodeIcon'
import type { IconSvgElement } from '@hugeicons/react'
import { moveCaretAfterSelection } from '@pages/foundation/kit/focus/caret-after-selection'
import type { Translate } from '@pages/foundation/texts/text-keys'
import { type ChainedCommands, type Command, type Editor, isActive } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { type EditorState, TextSelection, type Transaction } from '@tiptap/pm/state'
import { inEachCell } from '../extensions/blocks/each-cell'
import { selectBelowTitle } from '../extensions/title/title-block'
import { menuAction } from './menu-action'

export type BlockType = {
  readonly name: string
  readonly label: (t: Translate) => string
  readonly icon: IconSvgElement
  readonly isActive: (state: EditorState) => boolean
  readonly change: (chain: ChainedCommands, state: EditorState) => ChainedCommands
}

/**
 * These are node type names, but also names in `BLOCK_TYPES` and parts of translation keys, so a
 * renamed entry has to change in all three places.
 */
const LIST_LIKE_BLOCKS = [
  'bulletList',
  'orderedList',
  'taskList',
  'blockquote',
  'codeBlock',
  'details',
] as const

const headingLevels = [
  [1, Heading01Icon],
  [2, Heading02Icon],
  [3, Heading03Icon],
  [4, Heading04Icon],
  [5, Heading05Icon],
  [6, Heading06Icon],
] as const

const heading = ([level, icon]: (typeof headingLevels)[number]): BlockType => ({
  name: `heading${level}`,
  label: t => t('editor.blockTypes.heading', { level }),
  icon,
  isActive: state => isActive(state, 'heading', { level }),
  change: chain => chain.toggleHeading({ level }),
})

const block = (
  name: (typeof LIST_LIKE_BLOCKS)[number],
  icon: IconSvgElement,
  change: BlockType['change'],
): BlockType => ({
  name,
  label: t => t(`editor.blockTypes.${name}`),
  icon,
  // True for a wrapper at any depth around the selection, unlike the test for lists, which looks
  // only at the nearest levels.
  isActive: state => isActive(state, name),
  change,
})

/** Items of such a list already stay as they are: the toggle would move them out a level. */
const list = (
  name: (typeof LIST_LIKE_BLOCKS)[number],
  icon: IconSvgElement,
  toggle: (chain: ChainedCommands) => ChainedCommands,
): BlockType => {
  const isItem = (state: EditorState) => isItemOf(name, state)
  const change: BlockType['change'] = (chain, state) => (isItem(state) ? chain : toggle(chain))
  return { ...block(name, icon, change), isActive: isItem }
}

function isItemOf(list: string, { selection: { $from, $to } }: EditorState): boolean {
  // The range's depth is that of the node around the selected blocks. For a caret in an item's
  // paragraph that is the item, say at depth 2, and the list is at depth 1. Across several items
  // it is the list itself. A list further out doesn't count, and depth 0, the document, is left
  // out.
  const depth = $from.blockRange($to)?.depth ?? 0
  return [depth, depth - 1].some(each => each > 0 && $from.node(each).type.name === list)
}

/** What a block can be turned into, in the order of every menu. */
export const BLOCK_TYPES: readonly BlockType[] = [
  {
    name: 'paragraph',
    label: t => t('editor.blockTypes.paragraph'),
    icon: ParagraphIcon,
    // The paragraph inside a list item or a quote is active too, but the block should then count
    // as the list or the quote.
    isActive: state =>
      isActive(state, 'paragraph') && !LIST_LIKE_BLOCKS.some(name => isActive(state, name)),
    change: toPlainText,
  },
  ...headingLevels.map(heading),
  list('bulletList', LeftToRightListBulletIcon, chain => chain.toggleBulletList()),
  list('orderedList', LeftToRightListNumberIcon, chain => chain.toggleOrderedList()),
  list('taskList', CheckListIcon, chain => chain.toggleTaskList()),
  block('details', ListViewIcon, (chain, state) =>
    isActive(state, 'details') ? chain.unsetDetails() : chain.setDetails(),
  ),
  block('blockquote', LeftToRightBlockQuoteIcon, chain => chain.toggleBlockquote()),
  block('codeBlock', SourceCodeIcon, chain => chain.toggleCodeBlock()),
]

export const blockTypeNamed = (wanted: string): BlockType =>
  BLOCK_TYPES.find(({ name }) => name === wanted) ?? BLOCK_TYPES[0]!

/** Removes one type from the block, or one wrapper; further wrappers stay. */
function toPlainText(chain: ChainedCommands, state: EditorState): ChainedCommands {
  // The heading goes before its wrappers: a heading in a quote first becomes a paragraph in the
  // quote, and only a second call lifts it out.
  if (isActive(state, 'heading')) return chain.setParagraph()
  if (isActive(state, 'bulletList') || isActive(state, 'orderedList')) {
    // Bulleted and numbered lists share this item type; task lists have their own.
    return chain.liftListItem('listItem')
  }
  if (isActive(state, 'taskList')) return chain.liftListItem('taskItem')
  if (isActive(state, 'blockquote')) return chain.lift('blockquote')
  if (isActive(state, 'codeBlock')) return chain.toggleCodeBlock()
  if (isActive(state, 'details')) return chain.unsetDetails()
  return chain.setParagraph()
}

/** A summary can't change its type, or be an item, as long as it is one. */
const needsUnfolding = ({ name }: BlockType) =>
  !['paragraph', 'details', 'blockquote'].includes(name)

export function turnInto(editor: Editor, type: BlockType): boolean {
  // Without a selection below the title nothing is changed, and the caller gets false.
  if (!selectBelowTitle(editor)) return false
  return menuAction(editor)
    .command(inEachCell(type.isActive, changeTo(type)))
    .run()
}

const changeTo =
  (type: BlockType): Command =>
  ({ chain, state }) => {
    // A chain made inside a command works on the same transaction, so unfolding and changing are
    // undone together.
    const action = chain()
    const { $from } = state.selection
    // Paragraph and details are exempt because their own changes can unset the details; a quote
    // can go around them.
    if ($from.parent.type.name === 'detailsSummary' && needsUnfolding(type)) action.unsetDetails()
    return type.change(action, state).run()
  }

/** The name in `BLOCK_TYPES` of a block that can be turned into others. */
export function blockTypeOf({ type, attrs }: Node): string | null {
  // The results have to match the names in `BLOCK_TYPES`: a heading of level 2 gives `heading2`.
  // Other nodes, such as images, give null.
  if (type.name === 'paragraph') return 'paragraph'
  if (type.name === 'heading') return `heading${attrs.level}`
  return LIST_LIKE_BLOCKS.find(name => name === type.name) ?? null
}

type PlacedBlock = { readonly node: Node; readonly position: number }

/**
 * Changes the type of one block, wherever the caret is. The caret goes to its end, or after an undo to where it was.
 * In a single transaction, so that the block is never left selected for the next letter to replace.
 */
export function convertBlock(
  editor: Editor,
  { node, position }: PlacedBlock,
  type: BlockType,
): boolean {
  // Many changes are toggles, so applying the type a block already has could remove it.
  if (blockTypeOf(node) === type.name) return false
  const selectContent = ({ tr }: { readonly tr: Transaction }) => {
    // The position is in front of the node, so its content starts one further. A node of size 7 at
    // 10 has content from 11 to 16. The end is mapped, because this runs a second time after the
    // details are unset and the block has a new size.
    const start = tr.doc.resolve(position + 1)
    const end = tr.doc.resolve(tr.mapping.map(position + node.nodeSize) - 1)
    return Boolean(tr.setSelection(TextSelection.between(start, end)))
  }
  // The types' changes act on the selection, so the block's content has to be selected before
  // them.
  const action = menuAction(editor).command(selectContent)
  if (node.type.name === 'details' && needsUnfolding(type)) {
    // Unsetting the details rebuilds the block, so its content is selected again for the change
    // that follows.
    action.unsetDetails().command(selectContent)
  }
  return action.command(changeTo(type)).command(goToEnd).run()
}

function goToEnd({ tr }: { readonly tr: Transaction }): boolean {
  // Other kinds of selection are left alone, and the result is still true, so that the conversion
  // doesn't count as failed.
  if (tr.selection instanceof TextSelection) moveCaretAfterSelection(tr)
  return true
}
