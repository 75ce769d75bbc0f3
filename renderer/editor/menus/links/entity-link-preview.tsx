import { useConcept, useSegment } from '@pages/foundation/data/documents/entity-records'
import { ConceptPreviewCard } from '@pages/foundation/previews/concept-preview-card'
import { SegmentPreviewCard } from '@pages/foundation/previews/segment-preview-card'
import { DOCUMENT_FALLBACK_TITLE } from '@shared/content/entity-mentions'
import type { PreviewLink } from './preview-link'

type Props = { readonly link: Extract<PreviewLink, { readonly kind: 'entity' }> }

/** A short preview of the linked concept or segment. */
export const EntityLinkPreview = ({ link: { entityType, entityId } }: Props) =>
  entityType === 'concept' ? <LinkedConcept id={entityId} /> : <LinkedSegment id={entityId} />

function LinkedConcept({ id }: { readonly id: number }) {
  const { data, isLoading } = useConcept(id)
  return (
    <ConceptPreviewCard
      concept={data}
      fallbackTitle={DOCUMENT_FALLBACK_TITLE.concept}
      isLoading={isLoading}
    />
  )
}

function LinkedSegment({ id }: { readonly id: number }) {
  const { data, isLoading } = useSegment(id)
  return (
    <SegmentPreviewCard
      segment={data}
      fallbackTitle={DOCUMENT_FALLBACK_TITLE.segment}
      isLoading={isLoading}
    />
  )
}
