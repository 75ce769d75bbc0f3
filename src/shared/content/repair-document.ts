import { getEntityMentionLabel } from './entity-mentions'
import { attributesOf, deserialize, isLooseNode } from './rich-content'
import { isTableCellType, withBoundedSpans } from './table-spans'

/**
 * The value of a document's column, ready for the editor. Plain text of older rows can be valid JSON:
 * "1984" is a text, and the editor would show a number as an empty page.
 */
export function deserializeDocument(text: string | null | undefined): unknown {
  const value = deserialize(text)
  return typeof value === 'number' || typeof value === 'boolean' ? text : repairDocument(value)
}

/**
 * Mends what earlier releases could store and the editor can't open: a mention in a disclosure's
 * summary, and huge table spans. Returns the same object when there is nothing to mend.
 */
export function repairDocument<Value>(value: Value): Value {
  if (!isLooseNode(value) || !Array.isArray(value.content)) return value
  const children: readonly unknown[] = value.content
  const content = children.map(value.type === 'detailsSummary' ? mentionAsLink : repairDocument)
  const hasCellAttributes = isTableCellType(value.type) && isLooseNode(value.attrs)
  const attrs = hasCellAttributes ? withBoundedSpans(attributesOf(value)) : value.attrs
  const isSame = attrs === value.attrs && content.every((child, at) => child === children[at])
  return isSame ? value : { ...value, ...(attrs !== undefined && { attrs }), content }
}

function mentionAsLink(node: unknown): unknown {
  if (!isLooseNode(node) || node.type !== 'entityMention') return node
  const attributes = attributesOf(node)
  const { href } = attributes
  const marks = typeof href === 'string' ? [{ type: 'link', attrs: { href } }] : []
  return { type: 'text', text: getEntityMentionLabel(attributes), marks }
}
