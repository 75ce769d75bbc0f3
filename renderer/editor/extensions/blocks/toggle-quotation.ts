import type { CommandProps } from '@tiptap/core'
import { findWrapping, liftTarget } from '@tiptap/pm/transform'
import { wrappableRange } from './wrappable-range'

/** Makes the selected blocks a quotation, or takes them out of theirs. The title stays where it is. */
export function toggleQuotation({ tr, state, dispatch }: CommandProps): boolean {
  const { $from, $to } = tr.selection
  const { blockquote } = state.schema.nodes
  if ($from.parent.type.name === 'entityHeading') return false
  const quoted = $from.blockRange($to, ({ type }) => type === blockquote)
  const target = quoted && liftTarget(quoted)
  if (quoted && target !== null && target !== undefined) {
    if (dispatch) tr.lift(quoted, target)
    return true
  }
  const range = wrappableRange(tr.selection, each => findWrapping(each, blockquote!) !== null)
  if (range && dispatch) tr.wrap(range, findWrapping(range, blockquote!)!)
  return range !== null
}
