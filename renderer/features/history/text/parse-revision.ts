import type { RichContentNode } from '@shared/content/rich-content'
import { parseRichContent } from '@shared/content/schema/rich-content-schema'
import type { Node } from '@tiptap/pm/model'

/** A replay needs each text twice: as the shown save, and as the one before the next. */
const parsed = new WeakMap<RichContentNode, Node | null>()

/** Null for a text that the document schema rejects, from a newer version perhaps. */
export function parseRevision(content: RichContentNode): Node | null {
  if (!parsed.has(content)) parsed.set(content, tryToParse(content))
  return parsed.get(content) ?? null
}

function tryToParse(content: RichContentNode) {
  try {
    return parseRichContent(content)
  } catch {
    return null
  }
}
