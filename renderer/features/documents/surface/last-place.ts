import { blockFinder } from '@pages/editor/proofing/near-window'
import type { Editor } from '@tiptap/core'

/** `inside` its paragraph, which is found by `blockId`, or in an old text without ids by `at`. */
export type Caret = {
  readonly at: number
  readonly blockId?: string | undefined
  readonly inside?: number
  /** Shows whether the paragraph has changed. */
  readonly blockSize?: number
}

/** The first block in view, its height, and how far its own top is above the view. */
export type TopBlock = {
  readonly at: number
  readonly blockId?: string
  readonly height: number
  readonly above: number
}

export type Place = {
  topBlock: TopBlock | undefined
  /** The last caret, for a branch without one. */
  caret: Caret | undefined
  /** By the key of the editor. */
  readonly carets: Record<string, Caret>
}

export function caretOf({ state }: Editor): Caret {
  const { pos: at, parent, parentOffset: inside } = state.selection.$head
  return { at, blockId: parent.attrs.blockId, inside, blockSize: parent.content.size }
}

/**
 * Where the writer goes on in a text that may have changed since, for example on another computer: at the same place of
 * the same paragraph, or at its end if its words are others, since the old place may be within one.
 */
export function findCaret(editor: Editor, { at, blockId, inside = 0, blockSize }: Caret): number {
  const { doc } = editor.state
  const start = blockId && findStartOfBlock(editor, blockId)
  const known = doc.resolve(start || Math.min(at, doc.content.size))
  if (known.parent.isTextblock && known.parent.content.size !== blockSize) return known.end()
  return start ? start + inside : known.pos
}

/** Undefined below the text. */
export function topBlockOf({ view }: Editor, scroller: Element): TopBlock | undefined {
  const { top: edge } = scroller.getBoundingClientRect()
  // not what the bars above the text hide
  const at = blockFinder(view)(({ bottom }) => bottom > edge)
  const block = view.nodeDOM(at)
  if (!(block instanceof Element)) return undefined
  const { top, height } = block.getBoundingClientRect()
  const above = edge - top
  return { at, blockId: view.state.doc.nodeAt(at)?.attrs.blockId, height, above }
}

/** Finds the same lines in a text of another width or size, or one that has changed. */
export function scrollToBlock(editor: Editor, scroller: Element, last: TopBlock): void {
  const { doc } = editor.state
  const inside = last.blockId && findStartOfBlock(editor, last.blockId)
  const at = inside ? inside - 1 : last.at
  const block = editor.view.nodeDOM(doc.childAfter(Math.min(at, doc.content.size - 1)).offset)
  if (!(block instanceof Element)) return
  const { top, height } = block.getBoundingClientRect()
  const above = last.above > 0 ? (last.above / last.height) * height : last.above
  scroller.scrollTop += top + above - scroller.getBoundingClientRect().top
}

function findStartOfBlock({ state }: Editor, blockId: string): number | undefined {
  let start: number | undefined
  state.doc.descendants((node, position) => {
    if (node.attrs.blockId === blockId) start = position + 1
    return start === undefined
  })
  return start
}
