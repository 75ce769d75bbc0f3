import type { Editor } from '@tiptap/core'
import { type RefObject, useEffect, useState } from 'react'
import type { PlacedNode } from '../../extensions/blocks/selected-blocks'
import { blockAtHeight, handlePlace, topBlockAt } from './hovered-block'

export type HandledBlock = PlacedNode & { readonly top: number; readonly left: number }

/** The block beside the pointer. It is let go as soon as something is written, and held while it is locked. */
export function useHoveredBlock(
  editor: Editor,
  layer: RefObject<HTMLElement | null>,
  isLocked: boolean,
) {
  const [block, setBlock] = useState<HandledBlock | null>(null)
  useEffect(() => {
    const area = layer.current?.parentElement
    if (!area || isLocked) return
    const follow = ({ clientY, buttons }: PointerEvent) => {
      if (buttons !== 0) return
      const next = place(editor, blockAtHeight(editor, clientY), layer.current)
      setBlock(shown =>
        shown?.node === next?.node && shown?.position === next?.position && shown?.top === next?.top
          ? shown
          : next,
      )
    }
    const letGo = () => setBlock(null)
    area.addEventListener('pointermove', follow)
    area.addEventListener('pointerleave', letGo)
    editor.on('update', letGo)
    return () => {
      area.removeEventListener('pointermove', follow)
      area.removeEventListener('pointerleave', letGo)
      editor.off('update', letGo)
    }
  }, [editor, layer, isLocked])

  const holdBlockWithCaret = () => {
    const { doc, selection } = editor.state
    const next = place(editor, topBlockAt(doc, selection.from), layer.current)
    setBlock(next)
    return next !== null
  }
  return { block, holdBlockWithCaret }
}

function place(
  editor: Editor,
  block: PlacedNode | null,
  layer: HTMLElement | null,
): HandledBlock | null {
  const spot = block && layer && handlePlace(editor, block, layer)
  return spot ? { ...block, ...spot } : null
}
