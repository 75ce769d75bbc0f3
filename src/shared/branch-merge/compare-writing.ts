import type { RichContentMark, RichContentNode } from '../content/rich-content'
import { richContentSchema } from '../content/schema/rich-content-schema'
import { compareBranchDocuments, type MergeHunk } from './compare-branch-documents'
import { documentBlockId } from './merge-block-keys'

/**
 * Compares without what reading changes, and what the editor adds when it first saves a document, an
 * imported one for instance: a title, ids and default attributes. Each branch or computer adds its own,
 * and every block would look changed on both. Ids count only where all three versions hold them: the base
 * may have those of one computer, after a merge with another one.
 */
export function compareWriting(
  base: RichContentNode,
  source: RichContentNode,
  target: RichContentNode,
): MergeHunk[] {
  const [ofSource, ofTarget] = [source, target].map(side => new Set(listBlockIds(side)))
  const agreedIds = new Set(listBlockIds(base).filter(id => ofSource?.has(id) && ofTarget?.has(id)))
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

  const sides = [strip(source), strip(target)] as const
  return compareBranchDocuments(withAgreedTitle(strip(base), ...sides), ...sides).map(hunk =>
    hunk.kind === 'same'
      ? { ...hunk, blocks: restore(hunk.blocks) }
      : { ...hunk, source: restore(hunk.source), target: restore(hunk.target) },
  )
}

const listBlockIds = (node: RichContentNode): unknown[] => [
  documentBlockId(node),
  ...(node.content ?? []).flatMap(listBlockIds),
]

/** A title that both sides added alike counts as part of the base. */
function withAgreedTitle(base: RichContentNode, source: RichContentNode, target: RichContentNode) {
  const title = titleOf(target)
  if (!title || titleOf(base) || JSON.stringify(title) !== JSON.stringify(titleOf(source)))
    return base
  return { ...base, content: [title, ...(base.content ?? [])] }
}

const titleOf = ({ content: [first] = [] }: RichContentNode) =>
  first?.type === 'entityHeading' ? first : null

/** Blocks are compared as JSON, so the keys get a fixed order too. */
function withoutForm(node: RichContentNode, agreedIds: ReadonlySet<unknown>): RichContentNode {
  const { type, attrs: _, content = [], marks = [], ...rest } = node
  const attrs = chosenAttributes(node).filter(
    ([name, value]) => name !== 'blockId' || agreedIds.has(value),
  )
  return {
    type,
    attrs: Object.fromEntries(attrs),
    marks: marks.map(mark => ({
      type: mark.type,
      attrs: Object.fromEntries(chosenAttributes(mark)),
    })),
    content: content.map(child => withoutForm(child, agreedIds)),
    ...rest,
  }
}

/** Whoever folds details away, or opens them, reads and doesn't write. */
const isFolding = (type: string, name: string) => type === 'details' && name === 'open'

function chosenAttributes({ type = '', attrs }: RichContentNode | RichContentMark) {
  const known = (richContentSchema.nodes[type] ?? richContentSchema.marks[type])?.spec.attrs
  return Object.entries(attrs ?? {})
    .filter(([name, value]) => value !== null && value !== known?.[name]?.default)
    .filter(([name]) => !isFolding(type, name))
    .toSorted(([one], [other]) => (one < other ? -1 : 1))
}
