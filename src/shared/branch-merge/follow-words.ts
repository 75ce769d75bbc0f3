import type { RichContentNode } from '../content/rich-content'
import { areAlike, readWords } from './has-moved-words'
import { documentBlockId } from './merge-block-keys'

type Versions = readonly [base: RichContentNode, source: RichContentNode, target: RichContentNode]

/**
 * Enter at the start of a paragraph leaves its id to the line above, where the writer goes on. The other versions get the
 * paragraph's new id, or they would hold the new line for an earlier text of it. Where the other side has removed what
 * stands above, they don't: the new line would go with that.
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
  const known = new Map(base.content?.map(block => [documentBlockId(block), block]))
  const others = new Set(other.content?.map(documentBlockId))
  const newIds = new Map<string, string>()
  let above: RichContentNode | null = null
  let isBelowRemoved = false
  for (const block of version.content ?? []) {
    const id = documentBlockId(block)
    const leftId = above && documentBlockId(above)
    if (known.has(id)) {
      isBelowRemoved = leftId !== null && !others.has(leftId)
      above = block
    } else if (above && id && leftId) {
      const former = readWords([known.get(leftId)!])
      // the paragraph may have been corrected since
      if (!areAlike(readWords([block]), former) || areAlike(readWords([above]), former)) continue
      if (!isBelowRemoved) newIds.set(leftId, id)
      above = null
    }
  }
  return newIds
}

function withIds(document: RichContentNode, ids: ReadonlyMap<string, string>): RichContentNode {
  if (ids.size === 0) return document
  const content = document.content?.map(block => {
    const blockId = ids.get(documentBlockId(block) ?? '')
    return blockId ? { ...block, attrs: { ...block.attrs, blockId } } : block
  })
  return { ...document, ...(content && { content }) }
}
