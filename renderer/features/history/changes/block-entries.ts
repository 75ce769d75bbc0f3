import { wordsBetween } from '@pages/editor/extensions/blocks/block-text'
import type { Node } from '@tiptap/pm/model'

/**
 * Stands for a mention or a line break, so that an offset into a block's text is a position. Each name, also of one
 * person, has a character of its own: one that takes the place of another is a change of words.
 */
const signOf = ({ attrs, nodeSize }: Node) =>
  String.fromCharCode(0xe000 + (((attrs.entityId ?? 0) + 97 * (attrs.aliasId ?? 0)) % 6400)).repeat(
    nodeSize,
  )

export type BlockEntry = {
  readonly id: string | null
  readonly node: Node
  readonly pos: number
  /** One character for each position of the content; empty for a picture or a divider. */
  readonly text: string
}

/** What is read in the block, or between two offsets into its text. */
export const wordsOf = ({ node }: BlockEntry, from = 0, to = node.content.size) =>
  wordsBetween(node, from, to)

/** Text blocks and leaf blocks in document order: a list or a table is compared by what is in it. */
export function listBlocks(document: Node): BlockEntry[] {
  const entries: BlockEntry[] = []
  const idCounts = new Map<string | null, number>()
  document.descendants((node, pos) => {
    if (!node.isTextblock && !node.isLeaf) return true
    const id = node.attrs.blockId || null
    idCounts.set(id, (idCounts.get(id) ?? 0) + 1)
    const text = node.children.map(child => child.text ?? signOf(child)).join('')
    entries.push({ id, node, pos, text })
    return false
  })
  // an id that occurs twice names neither block
  return entries.map(entry => (idCounts.get(entry.id) === 1 ? entry : { ...entry, id: null }))
}

/** Equal for blocks that read the same; a picture is known by its source. */
export const contentKey = ({ node, text }: BlockEntry) =>
  node.isTextblock ? `text:${text}` : `${node.type.name}:${node.attrs.src ?? ''}`

/** Blocks match by an id that both documents have, otherwise by their content. */
export function matchKeys(entries: readonly BlockEntry[], others: readonly BlockEntry[]): string[] {
  const otherIds = new Set(others.map(({ id }) => id))
  return entries.map(entry =>
    entry.id && otherIds.has(entry.id) ? `id:${entry.id}` : contentKey(entry),
  )
}
