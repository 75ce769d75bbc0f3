import { NodeRange } from '@tiptap/pm/model'
import type { Selection } from '@tiptap/pm/state'

/**
 * The closest blocks around the selection that one block can take in. The first paragraph of a list item can't be
 * wrapped by itself, nor can the items: it is the whole list then.
 */
export function wrappableRange(
  { $from, $to }: Selection,
  canWrap: (range: NodeRange) => boolean,
): NodeRange | null {
  for (let depth = $from.blockRange($to)?.depth ?? -1; depth >= 0; depth -= 1) {
    const range = new NodeRange($from, $to, depth)
    if (canWrap(range)) return range
  }
  return null
}
