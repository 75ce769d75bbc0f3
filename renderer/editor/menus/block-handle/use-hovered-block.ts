import type { Editor, EditorEvents } from '@tiptap/core'
import { type RefObject, useEffect, useEffectEvent, useState } from 'react'
import type { PlacedNode } from '../../extensions/blocks/selected-blocks'
import { blockAtHeight, handlePlace, topBlockAt } from './hovered-block'

export type HandledBlock = PlacedNode & { readonly top: number; readonly left: number }

type Options = {
  /** Keeps the block while the pointer moves elsewhere. */
  readonly isLocked: boolean
  /** Called when the text has changed, since the block's position may be wrong then. */
  readonly onTextChange: () => void
}

/** The block next to the pointer; null again as soon as something is typed. */
export function useHoveredBlock(
  editor: Editor,
  layer: RefObject<HTMLElement | null>,
  { isLocked, onTextChange }: Options,
) {
  const [block, setBlock] = useState<HandledBlock | null>(null)
  useEffect(() => {
    const area = layer.current?.closest<HTMLElement>('.editor-host')
    if (!area || isLocked) return
    const follow = ({ clientY, buttons }: PointerEvent) => {
      if (buttons !== 0) return
      const next = place(editor, blockAtHeight(editor, clientY), layer.current)
      setBlock(shown => (isSame(shown, next) ? shown : next))
    }
    const letGo = () => setBlock(null)
    // a `ResizeObserver` also reports the initial size
    let isMeasured = false
    const resizing = new ResizeObserver(() => {
      if (isMeasured) letGo()
      isMeasured = true
    })
    resizing.observe(area)
    area.addEventListener('pointermove', follow)
    area.addEventListener('pointerleave', letGo)
    return () => {
      resizing.disconnect()
      area.removeEventListener('pointermove', follow)
      area.removeEventListener('pointerleave', letGo)
    }
  }, [editor, layer, isLocked])

  const letGoOnChange = useEffectEvent(({ transaction }: EditorEvents['transaction']) => {
    if (!transaction.docChanged || !block) return
    setBlock(null)
    onTextChange()
  })
  useEffect(() => {
    // not "update", which isn't emitted for stored text that is loaded
    const listen = (event: EditorEvents['transaction']) => letGoOnChange(event)
    editor.on('transaction', listen)
    return () => void editor.off('transaction', listen)
  }, [editor])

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

const isSame = (one: HandledBlock | null, other: HandledBlock | null) =>
  one?.node === other?.node &&
  one?.position === other?.position &&
  one?.top === other?.top &&
  one?.left === other?.left
