import { isLooseNode } from '@shared/content/rich-content'
import { withoutLeadingTitle } from '@shared/content/title'
import { useMemo } from 'react'
import {
  type ConceptRecord,
  type SegmentRecord,
  useConceptsByIds,
  useSegmentsByIds,
} from '../data/documents/entity-records'
import {
  EXCERPT_LENGTH,
  extractEntityMentions,
  type MentionReference,
  openingOf,
  toExcerpt,
} from './excerpt'

/** An excerpt for below the document's name, which it does not repeat. */
export function useExcerptBelowTitle(stored: unknown): string {
  return useResolvedExcerpt(
    useMemo(() => (isLooseNode(stored) ? withoutLeadingTitle(stored) : stored), [stored]),
  )
}

/** An excerpt that calls what it mentions by the names of today, as soon as they are known. */
export function useResolvedExcerpt(document: unknown): string {
  const mentions = useMemo(
    () => extractEntityMentions(openingOf(document, EXCERPT_LENGTH)),
    [document],
  )
  const idsOf = (type: MentionReference['entityType']) =>
    mentions.filter(({ entityType }) => entityType === type).map(({ entityId }) => entityId)
  const { data: concepts } = useConceptsByIds({ ids: idsOf('concept') })
  const { data: segments } = useSegmentsByIds({ ids: idsOf('segment') })
  return useMemo(
    () => toExcerpt(document, EXCERPT_LENGTH, mention => currentName(mention, concepts, segments)),
    [document, concepts, segments],
  )
}

function currentName(
  { entityType, entityId, displayMode, aliasId }: MentionReference,
  concepts: readonly ConceptRecord[],
  segments: readonly SegmentRecord[],
): string | undefined {
  if (entityType === 'segment') return segments.find(({ id }) => id === entityId)?.name
  const concept = concepts.find(({ id }) => id === entityId)
  const alias = concept?.aliases.find(({ id }) => displayMode === 'alias' && id === aliasId)
  return alias?.name || concept?.name
}
