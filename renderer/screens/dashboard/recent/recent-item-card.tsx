import { useConcept } from '@pages/foundation/data/documents/entity-records'
import type { LastEditedItem } from '@pages/foundation/data/projects/use-last-edited-items'
import { ConceptPreviewCard } from '@pages/foundation/previews/concept-preview-card'
import { SegmentPreviewCard } from '@pages/foundation/previews/segment-preview-card'
import { PageLink } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'

/** A way back to a document, with its beginning to recognise it by. */
export const RecentItemCard = ({ recent: { kind, item } }: { readonly recent: LastEditedItem }) => (
  <PageLink
    to={entityPath(kind, item.id)}
    className="min-h-36 rounded-lg bg-muted/50 transition-colors hover:bg-muted"
  >
    {kind === 'segment' ? (
      <SegmentPreviewCard segment={item} fallbackTitle={item.name} />
    ) : (
      <RecentConceptCard id={item.id} name={item.name} />
    )}
  </PageLink>
)

/** The listed item lacks the concept's pictures. */
function RecentConceptCard({ id, name }: { readonly id: number; readonly name: string }) {
  const { data, isPending } = useConcept(id)
  return <ConceptPreviewCard concept={data} fallbackTitle={name} isLoading={isPending} />
}
