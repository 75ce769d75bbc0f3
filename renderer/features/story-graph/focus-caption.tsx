/*
 * Puts the highlighted node into words: a link to its page, then its type, its relationships and
 * its number of mentions. The facts are gathered from the links that start or end at the node, and
 * those with nothing to say are left out.
 */
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'
import type { StoryGraphLink, StoryGraphNode } from './model/story-graph-model'

type FocusCaptionProps = {
  readonly node: StoryGraphNode | undefined
  readonly links: readonly StoryGraphLink[]
}

/** Describes the highlighted node and its links as text, since screen readers can't read a canvas. */
export function FocusCaption({ node, links }: FocusCaptionProps) {
  // The paragraph stays in place without a node, because screen readers announce changes inside a
  // live region they already know. It lets the pointer through to the graph; only the link takes
  // clicks.
  return (
    <p
      aria-live="polite"
      className="pointer-events-none absolute bottom-3 left-4 max-w-[80%] truncate text-muted-foreground"
    >
      {node && <Caption node={node} links={links} />}
    </p>
  )
}

function Caption({ node, links }: FocusCaptionProps & { readonly node: StoryGraphNode }) {
  const { t } = useTranslation()
  const hintOf = useNamesakeHints()
  const own = links
    .filter(({ source, target }) => source === node.key || target === node.key)
    .flatMap(link => link.relationshipSegments)
  // Segments without a count add 0, so counts of 3 and none give 3.
  const mentions = own.reduce((sum, { occurrenceCount = 0 }) => sum + occurrenceCount, 0)
  // Two links of the same type name it once, and segments without a type name drop out.
  const facts = [
    node.typeName ?? hintOf(node.entityType, node.id),
    [...new Set(own.flatMap(({ typeName }) => typeName ?? []))].join(', '),
    mentions > 0 && t('graph.mentions', { count: mentions }),
  ]
  return (
    <>
      <PageLink
        to={entityPath(node.entityType, node.id)}
        className="pointer-events-auto me-1 font-semibold text-foreground hover:underline"
      >
        {node.name}
      </PageLink>{' '}
      {facts.filter(Boolean).join(' · ')}
    </>
  )
}
