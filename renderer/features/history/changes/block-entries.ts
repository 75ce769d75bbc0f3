import { wordsBetween } from '@pages/editor/extensions/blocks/block-text'
import type { KnownBlock } from '@shared/branch-merge/match-blocks'
import type { Node } from '@tiptap/pm/model'

/**
 * Stands for a mention or a line break, so that an offset into a block's text is a position. Each name, also of one
 * person, has a character of its own: one that takes the place of another is a change of words.
 */
const signOf = ({ attrs, nodeSize }: Node) =>
  String.fromCharCode(0xe000 + (((attrs.entityId ?? 0) + 97 * (attrs.aliasId ?? 0)) % 6400)).repeat(
    nodeSize,
  )

export type BlockEntry = KnownBlock & { readonly node: Node; readonly pos: number }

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
    const text = textOf(node)
    entries.push({
      id,
      node,
      pos,
      text,
      readText: () => wordsBetween(node, 0, node.content.size),
    })
    return false
  })
  // an id that occurs twice names neither block
  return entries.map(entry => (idCounts.get(entry.id) === 1 ? entry : { ...entry, id: null }))
}

/** One character for each position of the content. A picture is known by its source. */
const textOf = ({ isTextblock, children, type, attrs }: Node) =>
  isTextblock
    ? children.map(child => child.text ?? signOf(child)).join('')
    : `\ufffc${type.name}:${attrs.src ?? ''}`
