import { cleanBlocks, partAtEmptyLines } from '@pages/editor/import/clean-blocks'
import { isTableCellType, withBoundedSpans } from '@shared/content/table-spans'
import { Fragment, type Node, Slice } from '@tiptap/pm/model'

/** Corrects pasted content, above all what other programs write differently. */
export function cleanSlice(slice: Slice, isForeign: boolean): Slice {
  const { content, openStart, openEnd } = outOfFold(isForeign ? partLooseLines(slice) : slice)
  return new Slice(isForeign ? cleanBlocks(content) : boundSpans(content), openStart, openEnd)
}

/**
 * Text that was copied from the content of details is pasted without the details, which would have an empty summary.
 */
function outOfFold(slice: Slice): Slice {
  const { content, openStart, openEnd } = slice
  const fold = content.firstChild
  const body = fold?.firstChild
  if (body?.type.name !== 'detailsContent' || openStart < 2) return slice
  const isWhole = content.childCount === 1
  const unfolded = body.content.append(content.cut(fold!.nodeSize))
  return outOfFold(new Slice(unfolded, openStart - 2, isWhole ? Math.max(openEnd - 2, 0) : openEnd))
}

/** Words that were copied without their paragraph join the line with the caret, unless they are several paragraphs. */
function partLooseLines(slice: Slice): Slice {
  const { content } = slice
  if (!content.firstChild?.isInline) return slice
  const { paragraph } = content.firstChild.type.schema.nodes
  const parts = partAtEmptyLines(paragraph!.create(null, content))
  return parts.length > 1 ? new Slice(Fragment.fromArray(parts), 1, 1) : slice
}

/** HTML with `data-pm-slice` can set any attributes on a cell, past the schema's parse rules. */
const boundSpans = (blocks: Fragment): Fragment =>
  Fragment.fromArray(blocks.content.map(boundSpansIn))

function boundSpansIn(node: Node): Node {
  if (node.isLeaf) return node
  const attrs = isTableCellType(node.type.name) ? withBoundedSpans(node.attrs) : node.attrs
  return node.type.create(attrs, boundSpans(node.content), node.marks)
}
