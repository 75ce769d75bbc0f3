import type { RichContentNode } from '../content/rich-content'
import { areAlike, readWords } from './has-moved-words'
import { documentBlockId } from './merge-block-keys'

type Versions = readonly [base: RichContentNode, source: RichContentNode, target: RichContentNode]

/**
 * Enter at the start of a paragraph leaves its id to the line above, where the writer goes on. The other versions get the
 * paragraph's new id, or they would hold the new line for an earlier text of it.
 */
export function followWords([base, source, target]: Versions): Versions {
  const inSource = findNewIds(base, source)
  const [ofSource, other] = [withIds(base, inSource), withIds(target, inSource)]
  const inTarget = findNewIds(ofSource, other)
  return [withIds(ofSource, inTarget), withIds(source, inTarget), other]
}

function findNewIds(base: RichContentNode, version: RichContentNode): ReadonlyMap<string, string> {
  const known = new Map(base.content?.map(block => [documentBlockId(block), block]))
  const newIds = new Map<string, string>()
  let above: RichContentNode | null = null
  for (const block of version.content ?? []) {
    const id = documentBlockId(block)
    const leftId = above && documentBlockId(above)
    if (known.has(id)) above = block
    else if (above && id && leftId) {
      const former = readWords([known.get(leftId)!])
      // the paragraph may have been corrected since
      if (!areAlike(readWords([block]), former) || areAlike(readWords([above]), former)) continue
      newIds.set(leftId, id)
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
