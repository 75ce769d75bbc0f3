import { buildEntityHref } from './entity-href'
import { attributesOf, isLooseNode, type RichContentNode } from './rich-content'

/**
 * A mention of the segment that the same request makes. Its id is not known before it is stored, so
 * pages send this one and the main process puts the real one in its place.
 */
export const NEW_SEGMENT_MENTION_PLACEHOLDER_ID = -1

type NewSegment = { readonly id: number; readonly name: string }

export function resolveNewSegmentMentionPlaceholders(
  node: RichContentNode,
  segment: NewSegment,
): RichContentNode {
  const content = node.content?.map(child =>
    isLooseNode(child) ? resolveNewSegmentMentionPlaceholders(child, segment) : child,
  )
  const attrs = attributesOf(node)
  const isPlaceholder =
    node.type === 'entityMention' &&
    attrs.entityType === 'segment' &&
    attrs.entityId === NEW_SEGMENT_MENTION_PLACEHOLDER_ID
  return {
    ...node,
    ...(content && { content }),
    ...(isPlaceholder && {
      attrs: {
        ...attrs,
        entityId: segment.id,
        href: buildEntityHref('segment', segment.id),
        labelSnapshot: segment.name || attrs.labelSnapshot || 'New Segment',
      },
    }),
  }
}
