/*
 * Turns HTML into the JSON of a document: readForeignPage gives a page, the schema's parser reads
 * its body, cleanBlocks tidies the result, and each node with a blockId attribute then gets a
 * fresh random one.
 */
import type { RichContentNode } from '@shared/content/rich-content'
import { richContentSchema } from '@shared/content/schema/rich-content-schema'
import { DOMParser as ContentParser } from '@tiptap/pm/model'
import { cleanBlocks } from './clean-blocks'
import { readForeignPage } from './page/read-foreign-page'

export function htmlToDocument(
  html: string,
  { isStory = true, isSpacingKept = false } = {},
): RichContentNode {
  const { body } = readForeignPage(html, isStory)
  const document = ContentParser.fromSchema(richContentSchema).parse(body)
  const blocks = cleanBlocks(document.content, { isWhole: true, isSpacingKept })
  // createAndFill adds what the schema requires and gives null when the blocks cannot fit, so the
  // ! relies on cleanBlocks.
  return withBlockIds(document.type.createAndFill(null, blocks)!.toJSON())
}

/** Sets the block ids here. The editor would take one step for each block, and many seconds for a novel. */
function withBlockIds(node: RichContentNode): RichContentNode {
  const { attrs, content } = node
  if (node.type === 'text') return node
  return {
    ...node,
    ...(attrs && 'blockId' in attrs && { attrs: { ...attrs, blockId: crypto.randomUUID() } }),
    ...(content && { content: content.map(withBlockIds) }),
  }
}
