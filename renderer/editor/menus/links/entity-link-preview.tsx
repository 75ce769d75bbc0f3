import { useConcept, useSegment } from '@pages/foundation/data/documents/entity-records'
import { useDeletedItems } from '@pages/foundation/data/trash/use-trash'
import { ConceptPreviewCard } from '@pages/foundation/previews/concept-preview-card'
import { SegmentPreviewCard } from '@pages/foundation/previews/segment-preview-card'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { DOCUMENT_FALLBACK_TITLE } from '@shared/content/entity-mentions'
import { isNotFoundError } from '@shared/utils/not-found'
import type { PreviewLink } from './preview-link'

type Props = { readonly link: Extract<PreviewLink, { readonly kind: 'entity' }> }

/** A short preview of the linked concept or segment, or where it has gone. */
export const EntityLinkPreview = ({ link: { entityType, entityId } }: Props) =>
  entityType === 'concept' ? <LinkedConcept id={entityId} /> : <LinkedSegment id={entityId} />

function LinkedConcept({ id }: { readonly id: number }) {
  const { t } = useTranslation()
  const { data, isLoading } = useConcept(id)
  if (data === null) return <Missing message={t('deleted.gone.concept')} />
  if (data?.deleted_at) return <Missing message={t('concept.deletedNotice.message')} />
  return (
    <ConceptPreviewCard
      concept={data}
      fallbackTitle={DOCUMENT_FALLBACK_TITLE.concept}
      isLoading={isLoading}
    />
  )
}

function LinkedSegment({ id }: { readonly id: number }) {
  const { data, isLoading, error } = useSegment(id)
  if (!data && isNotFoundError(error)) return <MissingSegment id={id} />
  return (
    <SegmentPreviewCard
      segment={data}
      fallbackTitle={DOCUMENT_FALLBACK_TITLE.segment}
      isLoading={isLoading}
    />
  )
}

function MissingSegment({ id }: { readonly id: number }) {
  const { t } = useTranslation()
  const { data: trash } = useDeletedItems(useOpenProjectId())
  const isInTrash = trash?.some(item => item.type === 'segment' && item.id === id)
  return <Missing message={t(isInTrash ? 'deleted.notice.segment' : 'deleted.gone.segment')} />
}

const Missing = ({ message }: { readonly message: string }) => (
  <p className="p-4 text-muted-foreground">{message}</p>
)
