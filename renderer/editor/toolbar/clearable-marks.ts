import type { ChainedCommands, Editor } from '@tiptap/core'
import type { Mark } from '@tiptap/pm/model'
import { BLOCK_STYLES, handDownToWords, hasOwnStyle } from '../extensions/formatting/text-style'

/** Whether anything at the caret, or in the selection, looks different from plain text. */
export function hasClearableMarks({ state, extensionManager }: Editor): boolean {
  const isClearable = ({ type }: Mark) => !extensionManager.nonClearableMarks.includes(type.name)
  const { doc, selection, storedMarks } = state
  const { ranges, empty, $from } = selection
  if (empty) return hasOwnStyle($from.parent) || (storedMarks ?? $from.marks()).some(isClearable)
  let isMarked = false
  for (const { $from, $to } of ranges) {
    doc.nodesBetween($from.pos, $to.pos, node => {
      isMarked ||= node.isText ? node.marks.some(isClearable) : hasOwnStyle(node)
      return !isMarked
    })
  }
  return isMarked
}

/** Makes the selected words plain, or those that are typed next. */
export const clearFormatting = (chain: ChainedCommands): ChainedCommands =>
  chain
    .command(({ tr }) => {
      for (const name of BLOCK_STYLES) handDownToWords(tr, name)
      if (tr.selection.empty) tr.setStoredMarks([])
      return true
    })
    .unsetAllMarks()
