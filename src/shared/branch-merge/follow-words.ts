import { richContentToPlainText } from '../content/plain-text'
import type { RichContentNode } from '../content/rich-content'
import { documentBlockId } from './merge-block-keys'

type Versions = readonly [base: RichContentNode, source: RichContentNode, target: RichContentNode]

/**
 * Enter at the start of a paragraph leaves its id to the line above, where the writer goes on. Where the other side has
 * changed the paragraph, too, its versions get the new id, or they would hold the new line for an earlier text of it.
 */
export function followWords([base, source, target]: Versions): Versions {
  const inSource = findNewIds(base, source, target)
  const [ofSource, other] = [withIds(base, inSource), withIds(target, inSource)]
  const inTarget = findNewIds(ofSource, other, source)
  return [withIds(ofSource, inTarget), withIds(source, inTarget), other]
}

function findNewIds(
  base: RichContentNode,
  version: RichContentNode,
  other: RichContentNode,
): ReadonlyMap<string, string> {
  const [known, others] = [blocksById(base), blocksById(other)]
  const newIds = new Map<string, string>()
  let above: RichContentNode | null = null
  for (const block of version.content ?? []) {
    const id = documentBlockId(block)
    const leftId = above && documentBlockId(above)
    if (known.has(id)) above = block
    else if (above && id && leftId) {
      const words = wordsOf(block)
      const before = known.get(leftId)!
      if (!words || words !== wordsOf(before) || words === wordsOf(above)) continue
      if (JSON.stringify(before) !== JSON.stringify(others.get(leftId))) newIds.set(leftId, id)
      above = null
    }
  }
  return newIds
}

const blocksById = ({ content = [] }: RichContentNode) =>
  new Map(content.map(block => [documentBlockId(block), block]))

const wordsOf = (block: RichContentNode) => richContentToPlainText(block, 'asWritten')

function withIds(document: RichContentNode, ids: ReadonlyMap<string, string>): RichContentNode {
  if (ids.size === 0) return document
  const content = document.content?.map(block => {
    const blockId = ids.get(documentBlockId(block) ?? '')
    return blockId ? { ...block, attrs: { ...block.attrs, blockId } } : block
  })
  return { ...document, ...(content && { content }) }
}
