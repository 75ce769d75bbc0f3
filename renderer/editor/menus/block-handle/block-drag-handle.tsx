/*
 * Draws a plus button and a grip beside one block of the editor, with a menu anchored to the grip.
 * A hook supplies the block and its place, and one state value records whether the handle is idle,
 * dragging or showing its menu. That value, when set, locks the hook's choice of block, so that a
 * drag or a menu item acts on the block it began with. The edits themselves are made by the block
 * actions, which receive the block as it was at the last render.
 */
import ArrowDown02Icon from '@hugeicons/core-free-icons/ArrowDown02Icon'
import ArrowUp02Icon from '@hugeicons/core-free-icons/ArrowUp02Icon'
import Copy01Icon from '@hugeicons/core-free-icons/Copy01Icon'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import DragDropVerticalIcon from '@hugeicons/core-free-icons/DragDropVerticalIcon'
import LayersIcon from '@hugeicons/core-free-icons/Layers01Icon'
import PlusSignIcon from '@hugeicons/core-free-icons/PlusSignIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useRef, useState } from 'react'
import type { PlacedNode } from '../../extensions/blocks/selected-blocks'
import { BLOCK_TYPES, blockTypeNamed, blockTypeOf, convertBlock } from '../../toolbar/block-types'
import { linkAtCaret } from '../links/preview-link'
import { useKeyInText } from '../use-key-in-text'
import {
  copyBlock,
  deleteBlock,
  dragBlock,
  duplicateBlock,
  endBlockDrag,
  insertBelow,
  moveBlock,
  neighbourOf,
} from './block-actions'
import { useHoveredBlock } from './use-hovered-block'
import '../menus.css'

type Props = { readonly editor: Editor }
/**
 * The block comes with its position in the document, which the actions use to find it again, so it
 * only fits the text it was read from.
 */
type BlockProps = Props & { readonly block: PlacedNode }

/**
 * The side is used twice for each item: to look for a neighbour, which decides if the item is
 * enabled, and to make the move.
 */
const moves = [
  { side: 'above', text: 'editor.blockMenu.moveUp', icon: ArrowUp02Icon },
  { side: 'below', text: 'editor.blockMenu.moveDown', icon: ArrowDown02Icon },
] as const

/**
 * Stands beside the block under the pointer: begins a new one, moves this one, or opens its menu.
 * Alt+Enter opens the menu of the block with the caret.
 */
export function BlockDragHandle({ editor }: Props) {
  const { t } = useTranslation()
  const layer = useRef<HTMLDivElement>(null)
  // The menu has no trigger element of its own, so this tells it where to open, also when a key
  // opened it.
  const grip = useRef<HTMLElement>(null)
  // A single value, so a drag and an open menu exclude each other. Null means idle. The two menu
  // values differ only in that 'keyboardMenu' adds the items for inserting and moving.
  const [use, setUse] = useState<'drag' | 'menu' | 'keyboardMenu' | null>(null)
  const isOpen = use === 'menu' || use === 'keyboardMenu'
  // Shared by the end of a drag, the closing of the menu and a change of the text. Each returns
  // the handle to idle, which also lifts the lock on the block.
  const release = () => setUse(null)
  // The lock covers a drag as well as both kinds of menu. A change of the text ends the use,
  // because an edit earlier in the document shifts the position that the held block carries.
  const { block, holdBlockWithCaret } = useHoveredBlock(editor, layer, {
    isLocked: use !== null,
    onTextChange: release,
  })
  // The link is checked first: with one at the caret, no block is held and the menu stays closed.
  // The state is set only after a block was held, since without a block there is no menu to show.
  useKeyInText(editor, 'Alt-Enter', () => {
    if (linkAtCaret(editor) || !holdBlockWithCaret()) return false
    setUse('keyboardMenu')
    return true
  })
  return (
    <div ref={layer} className="block-handle-layer">
      {block && (
        <div className="block-handle" style={{ top: block.top, left: block.left }}>
          <Button
            variant="ghost"
            size="iconXs"
            tooltip={t('common.shared.insertBlock')}
            onClick={() => insertBelow(editor, block)}
          >
            <LineIcon icon={PlusSignIcon} size={14} />
          </Button>
          <Button
            ref={grip}
            variant="ghost"
            size="iconXs"
            draggable
            aria-haspopup="menu"
            aria-expanded={isOpen}
            tooltip={t('editor.blockMenu.optionsAndDrag')}
            className="cursor-grab"
            onDragStart={event => {
              // Keeps the handle on this block while the pointer crosses others. It also closes an
              // open menu, as 'drag' takes the place of the menu value.
              setUse('drag')
              dragBlock(editor, block, event)
            }}
            onDragEnd={() => {
              // The browser also ends a drag that was cancelled or dropped elsewhere, so the lock
              // doesn't depend on a successful drop.
              release()
              endBlockDrag(editor)
            }}
            onClick={() => {
              // pressing a draggable element takes the focus, and the menu returns it to the element that had it
              editor.view.focus()
              // A second click closes the menu, including one opened by the key. A click that
              // opens it sets 'menu', so the placing items are left out.
              setUse(isOpen ? null : 'menu')
            }}
          >
            <LineIcon icon={DragDropVerticalIcon} size={14} />
          </Button>
          <DropdownMenu open={isOpen} onOpenChange={open => open || release()}>
            <DropdownMenuContent
              aria-label={t('editor.blockMenu.name')}
              className="min-w-48"
              anchor={grip}
            >
              <TurnIntoSubmenu editor={editor} block={block} />
              <DropdownMenuItem variant="destructive" onClick={() => deleteBlock(editor, block)}>
                <LineIcon icon={Delete02Icon} />
                {t('common.delete')}
              </DropdownMenuItem>
              <DropdownMenuSeparator />
              <DropdownMenuItem onClick={() => copyBlock(editor, block)}>
                <LineIcon icon={Copy01Icon} />
                {t('editor.blockMenu.copyToClipboard')}
              </DropdownMenuItem>
              <DropdownMenuItem onClick={() => duplicateBlock(editor, block)}>
                <LineIcon icon={LayersIcon} />
                {t('common.shared.duplicate')}
              </DropdownMenuItem>
              {use === 'keyboardMenu' && <PlacingItems editor={editor} block={block} />}
            </DropdownMenuContent>
          </DropdownMenu>
        </div>
      )}
    </div>
  )
}

/**
 * Brings its own separator, so that a block without a convertible type leaves no stray line at the
 * top of the menu.
 */
function TurnIntoSubmenu({ editor, block }: BlockProps) {
  const { t } = useTranslation()
  const current = blockTypeOf(block.node)
  if (current === null) return null
  // The radio group only marks the current type. The conversion hangs on the click of an item, so
  // choosing the type that is already marked calls it too.
  return (
    <>
      <DropdownMenuSub>
        <DropdownMenuSubTrigger>
          <LineIcon icon={blockTypeNamed(current).icon} />
          {t('common.shared.turnInto')}
        </DropdownMenuSubTrigger>
        <DropdownMenuSubContent>
          <DropdownMenuRadioGroup value={current}>
            {BLOCK_TYPES.map(type => (
              <DropdownMenuRadioItem
                key={type.name}
                value={type.name}
                closeOnClick
                onClick={() => convertBlock(editor, block, type)}
              >
                <LineIcon icon={type.icon} />
                {type.label(t)}
              </DropdownMenuRadioItem>
            ))}
          </DropdownMenuRadioGroup>
        </DropdownMenuSubContent>
      </DropdownMenuSub>
      <DropdownMenuSeparator />
    </>
  )
}

/** The menu items for moving the block. */
function PlacingItems({ editor, block }: BlockProps) {
  const { t } = useTranslation()
  // A move is disabled where there is no block to swap with. For a block at position 0, the place
  // above is -1, which is outside the document. For one at 10 with size 5 in a document of size
  // 15, the place below is 15, just past the end. The block right under the title can't move up
  // either, as the title doesn't count as a neighbour.
  return (
    <>
      <DropdownMenuSeparator />
      <DropdownMenuItem onClick={() => insertBelow(editor, block)}>
        <LineIcon icon={PlusSignIcon} />
        {t('common.shared.insertBlock')}
      </DropdownMenuItem>
      {moves.map(({ side, text, icon }) => (
        <DropdownMenuItem
          key={side}
          disabled={!neighbourOf(editor, block, side)}
          onClick={() => moveBlock(editor, block, side)}
        >
          <LineIcon icon={icon} />
          {t(text)}
        </DropdownMenuItem>
      ))}
    </>
  )
}
