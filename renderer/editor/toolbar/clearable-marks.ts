import type { ChainedCommands, Editor } from '@tiptap/core'
import type { Mark } from '@tiptap/pm/model'

/** Whether anything at the caret, or in the selection, looks different from plain text. */
export function hasClearableMarks({ state, extensionManager }: Editor): boolean {
  const isClearable = ({ type }: Mark) => !extensionManager.nonClearableMarks.includes(type.name)
  const { doc, selection, storedMarks } = state
  const { from, to, empty, $from } = selection
  if (empty) return (storedMarks ?? $from.marks()).some(isClearable)
  let isMarked = false
  doc.nodesBetween(from, to, ({ isText, marks }) => {
    isMarked ||= isText && marks.some(isClearable)
    return !isMarked
  })
  return isMarked
}

/** Makes the selected words plain, or those that are typed next. */
export const clearFormatting = (chain: ChainedCommands): ChainedCommands =>
  chain.unsetAllMarks().command(({ tr }) => {
    if (tr.selection.empty) tr.setStoredMarks([])
    return true
  })
