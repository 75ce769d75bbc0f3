/*
 * Replaces only the middle run of top-level blocks in which the two documents differ, so that
 * equal blocks around it stay untouched.
 */
import type { Node } from '@tiptap/pm/model'
import type { Transform } from '@tiptap/pm/transform'
import { countEqualEnds } from './changed-spans'

const sizeOf = (blocks: readonly Node[]) => blocks.reduce((size, block) => size + block.nodeSize, 0)

/** Turns the transaction's document into `next`, keeping the equal blocks at its start and end. */
export function replaceChangedBlocks<Change extends Transform>(
  transaction: Change,
  next: Node,
): Change {
  const [shown, wanted] = [transaction.doc.children, next.children]
  const { leading, trailing } = countEqualEnds(shown, wanted, (one, other) => one.eq(other))
  const removed = shown.slice(leading, shown.length - trailing)
  const added = wanted.slice(leading, wanted.length - trailing)
  // Without this, equal documents would still get a replacement step.
  if (removed.length === 0 && added.length === 0) return transaction
  // With blocks of sizes 4, 6 and 5 and only the second changed, this replaces 4 to 10. If nothing
  // was removed, both ends are equal and it is a plain insertion.
  const from = sizeOf(shown.slice(0, leading))
  return transaction.replaceWith(from, from + sizeOf(removed), added)
}
