import type { CommandProps } from '@tiptap/core'
import { NodeRange } from '@tiptap/pm/model'
import { findWrapping, liftTarget } from '@tiptap/pm/transform'

/**
 * Makes the selected blocks a quotation, or takes them out of theirs. The first paragraph of a list item can't be
 * quoted by itself: the quotation then takes in the list. The title stays where it is.
 */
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
  for (let depth = $from.blockRange($to)?.depth ?? -1; depth >= 0; depth -= 1) {
    const range = new NodeRange($from, $to, depth)
    const wrapping = findWrapping(range, blockquote!)
    if (!wrapping) continue
    if (dispatch) tr.wrap(range, wrapping)
    return true
  }
  return false
}
