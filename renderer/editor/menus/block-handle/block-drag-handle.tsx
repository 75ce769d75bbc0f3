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
} from '@pages/foundation/kit/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { PlacedNode } from '../../extensions/blocks/selected-blocks'
import { BLOCK_TYPES, blockTypeNamed, blockTypeOf, convertBlock } from '../../toolbar/block-types'
import { copyBlock, deleteBlock, dragBlock, duplicateBlock, insertBelow } from './block-actions'
import { useHoveredBlock } from './use-hovered-block'
import '../menus.css'

type Props = { readonly editor: Editor }

/** Stands beside the block under the pointer: begins a new one, moves this one, or opens its menu. */
export function BlockDragHandle({ editor }: Props) {
  const { t } = useTranslation()
  const layer = useRef<HTMLDivElement>(null)
  const grip = useRef<HTMLElement>(null)
  const [isOpen, setOpen] = useState(false)
  const { block, holdBlockWithCaret } = useHoveredBlock(editor, layer, isOpen)
  useBlockMenuKey(editor, () => holdBlockWithCaret() && setOpen(true))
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
            onDragStart={event => dragBlock(editor, block, event)}
            onClick={() => setOpen(!isOpen)}
          >
            <LineIcon icon={DragDropVerticalIcon} size={14} />
          </Button>
          <DropdownMenu open={isOpen} onOpenChange={setOpen}>
            <DropdownMenuContent anchor={grip} finalFocus={() => editor.view.dom}>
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
            </DropdownMenuContent>
          </DropdownMenu>
        </div>
      )}
    </div>
  )
}

function TurnIntoSubmenu({ editor, block }: Props & { readonly block: PlacedNode }) {
  const { t } = useTranslation()
  const current = blockTypeOf(block.node)
  if (current === null) return null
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
                {type.label}
              </DropdownMenuRadioItem>
            ))}
          </DropdownMenuRadioGroup>
        </DropdownMenuSubContent>
      </DropdownMenuSub>
      <DropdownMenuSeparator />
    </>
  )
}

/** Where no toolbar is open, Alt+F10 leads to the menu of the block with the caret. */
function useBlockMenuKey(editor: Editor, open: () => void): void {
  const openMenu = useEffectEvent(open)
  useEffect(() => {
    // toolbars listen on the text itself, and come first
    const around = editor.view.dom.ownerDocument
    const listen = (event: KeyboardEvent) => {
      const isMeant = event.altKey && event.key === 'F10' && editor.isFocused
      if (!isMeant || event.defaultPrevented) return
      event.preventDefault()
      openMenu()
    }
    around.addEventListener('keydown', listen)
    return () => around.removeEventListener('keydown', listen)
  }, [editor])
}
