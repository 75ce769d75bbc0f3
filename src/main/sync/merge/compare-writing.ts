import {
  compareBranchDocuments,
  type MergeHunk,
} from '@shared/branch-merge/compare-branch-documents'
import { documentBlockId } from '@shared/branch-merge/merge-block-keys'
import type { RichContentNode } from '@shared/content/rich-content'

/**
 * Compares without what the editor adds when it first saves a document, an imported one for instance:
 * ids and empty attributes. Each computer makes its own, and every block would look changed on both.
 */
export function compareWriting(
  base: RichContentNode,
  source: RichContentNode,
  target: RichContentNode,
): MergeHunk[] {
  const agreedIds = new Set(listBlockIds(base))
  const originals = new Map<RichContentNode, RichContentNode>()
  const strip = (document: RichContentNode) => {
    const bare = withoutForm(document, agreedIds)
    bare.content?.forEach((block, index) => {
      originals.set(block, document.content?.[index] ?? block)
    })
    return bare
  }
  const restore = (blocks: readonly RichContentNode[]) =>
    blocks.map(block => originals.get(block) ?? block)

  return compareBranchDocuments(strip(base), strip(source), strip(target)).map(hunk =>
    hunk.kind === 'same'
      ? { ...hunk, blocks: restore(hunk.blocks) }
      : { ...hunk, source: restore(hunk.source), target: restore(hunk.target) },
  )
}

const listBlockIds = (node: RichContentNode): unknown[] => [
  documentBlockId(node),
  ...(node.content ?? []).flatMap(listBlockIds),
]

function withoutForm(node: RichContentNode, agreedIds: ReadonlySet<unknown>): RichContentNode {
  const { type, attrs, content, ...rest } = node
  const meant = Object.entries(attrs ?? {}).filter(
    ([name, value]) => value !== null && (name !== 'blockId' || agreedIds.has(value)),
  )
  return {
    type,
    attrs: Object.fromEntries(meant),
    content: (content ?? []).map(child => withoutForm(child, agreedIds)),
    ...rest,
  }
}
