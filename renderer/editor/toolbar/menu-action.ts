import type { ChainedCommands, Editor } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import type { Transaction } from '@tiptap/pm/state'
import { selectUpToBorder } from '../extensions/keys/selection-boundary-delete'

/** Changes that are tried one after another, such as colours under a moving pointer. */
export type ActionSeries = { hasBegun: boolean }

/**
 * Begins an action of a menu or a toolbar: focuses the text, and makes the change an undo step apart from what is
 * typed before and after. Within a series the focus stays in the menu, and all changes are one undo step.
 */
export function menuAction(editor: Editor, series?: ActionSeries): ChainedCommands {
  selectUpToBorder(editor.view)
  return series
    ? editor.chain().command(asPartOf(series))
    : editor.chain().focus(null, { scrollIntoView: false }).command(asOwnStep)
}

/** The same for a menu that stays open and keeps the focus. */
export const openMenuAction = (editor: Editor): ChainedCommands =>
  menuAction(editor, { hasBegun: false })

const asOwnStep = ({ editor, tr }: { readonly editor: Editor; readonly tr: Transaction }) => {
  closeHistory(tr)
  // what is typed next is an undo step of its own
  queueMicrotask(() => {
    if (!editor.isDestroyed) editor.view.dispatch(closeHistory(editor.state.tr))
  })
  return true
}

const asPartOf =
  (series: ActionSeries) =>
  ({ tr }: { readonly tr: Transaction }) => {
    if (!series.hasBegun) closeHistory(tr)
    series.hasBegun = true
    // changes with the same composition id are one undo step
    return Boolean(tr.setMeta('composition', series))
  }
