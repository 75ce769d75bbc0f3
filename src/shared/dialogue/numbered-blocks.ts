import type { Node } from '@tiptap/pm/model'
import { takesOrdinal } from './dialogue-lines'

export type NumberedBlock = {
  readonly node: Node
  readonly parent: Node
  /** The position of the block's content. */
  readonly start: number
  readonly ordinal: number | undefined
}

/** Every block in document order, a container before its children. */
export function* numberedBlocks(doc: Node): Generator<NumberedBlock> {
  let next = 0
  function* inside(parent: Node, from: number): Generator<NumberedBlock> {
    let position = from
    for (const node of parent.children) {
      const start = position + 1
      yield { node, parent, start, ordinal: takesOrdinal(node.type.name) ? next++ : undefined }
      if (!node.isTextblock) yield* inside(node, start)
      position += node.nodeSize
    }
  }
  yield* inside(doc, 0)
}

const storedBlocks = new WeakMap<Node, ReturnType<Node['toJSON']>>()

/** Cached: between two readings of an open text, all but one block are the same objects. */
export function toStoredBlock(block: Node) {
  if (!storedBlocks.has(block)) storedBlocks.set(block, block.toJSON())
  return storedBlocks.get(block)
}
