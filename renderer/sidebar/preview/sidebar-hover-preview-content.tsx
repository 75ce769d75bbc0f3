import { useConcept, useSegment } from '@pages/foundation/data/documents/entity-records'
import { useSegmentWordCount } from '@pages/foundation/data/files/project-files'
import { ConceptPreviewCard } from '@pages/foundation/previews/concept-preview-card'
import { SegmentPreviewCard } from '@pages/foundation/previews/segment-preview-card'
import { useOpenProjectId } from '@pages/workspace/open-project'

import type { PreviewTarget } from './use-preview-state'

type PreviewContentProps = {
  readonly target: PreviewTarget
  /** Only a card that shows loads what it shows. */
  readonly active: boolean
}

export const SidebarHoverPreviewContent = (props: PreviewContentProps) =>
  props.target.entityType === 'concept' ? (
    <ConceptPreview {...props} />
  ) : (
    <SegmentPreview {...props} />
  )

function ConceptPreview({ target: { id, name }, active }: PreviewContentProps) {
  const { data, isLoading } = useConcept(id, { enabled: active })
  return <ConceptPreviewCard concept={data} fallbackTitle={name} isLoading={isLoading} />
}

function SegmentPreview({ target: { id, name }, active }: PreviewContentProps) {
  const { data, isLoading } = useSegment(id, { enabled: active })
  const wordCount = useSegmentWordCount(useOpenProjectId(), id, active)
  return (
    <SegmentPreviewCard
      segment={data}
      fallbackTitle={name}
      fallbackWordCount={wordCount}
      isLoading={isLoading}
    />
  )
}
