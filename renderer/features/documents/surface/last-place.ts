import { blockFinder } from '@pages/editor/proofing/near-window'
import { parseJson } from '@shared/utils/parse-json'
import type { Editor } from '@tiptap/core'

/** `textSize` and `blockId` show whether the text has changed. If so, `blockId` finds the paragraph. */
export type Caret = { readonly at: number; readonly textSize: number; readonly blockId?: string }

/** The first block in view, its height, and how far its own top is above the view. */
export type TopBlock = {
  readonly at: number
  readonly blockId?: string
  readonly height: number
  readonly above: number
}

export type LastPlace = {
  readonly key: string
  readonly topBlock?: TopBlock | undefined
  readonly caret: Caret
}

const STORAGE_KEY = 'lastReadingPlace'

const sizeOf = ({ state }: Editor) => state.doc.content.size

export const caretOf = (editor: Editor): Caret => ({
  at: editor.state.selection.head,
  textSize: sizeOf(editor),
  blockId: editor.state.selection.$head.parent.attrs.blockId,
})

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

export const storeLastPlace = (last: LastPlace) =>
  localStorage.setItem(STORAGE_KEY, JSON.stringify(last))

let hasStored = false

/**
 * Keeps where the writer was when the window closed: in the active pane, or in the text beside it if that
 * shows none.
 */
export function storePlaceAtClosing(last: LastPlace, isActive: boolean): void {
  if (hasStored && !isActive) return
  hasStored = true
  storeLastPlace(last)
}

/**
 * Undefined for another document. If the text has changed since, for example on another computer, the caret is moved
 * to its own paragraph; undefined if that is gone.
 */
export function lastPlaceIn(key: string, editor: Editor | null | undefined): LastPlace | undefined {
  const last = parseJson(localStorage.getItem(STORAGE_KEY)) as LastPlace | undefined
  if (!editor || last?.key !== key || !last.caret) return undefined
  const { caret } = last
  const { doc } = editor.state
  // an old text that nobody has changed gets new ids at each opening
  const start = caret.blockId && findStartOfBlock(editor, caret.blockId)
  // a text in which only paragraphs were moved has its old size
  const isSame =
    caret.textSize === doc.content.size && (!start || start === doc.resolve(caret.at).start())
  if (isSame) return last
  return start ? { ...last, caret: { ...caret, at: start, textSize: 0 } } : undefined
}

function findStartOfBlock({ state }: Editor, blockId: string): number | undefined {
  let start: number | undefined
  state.doc.descendants((node, position) => {
    if (node.attrs.blockId === blockId) start = position + 1
    return start === undefined
  })
  return start
}
