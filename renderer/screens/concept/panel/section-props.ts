import type { ConceptFields } from '@pages/features/concepts/use-update-concept'
import type { SectionFrame } from '@pages/features/documents/inspector/use-section-layout'
import type { ConceptRecord } from '@pages/foundation/data/documents/entity-records'

export type SectionProps = {
  readonly concept: ConceptRecord
  readonly frame: SectionFrame
  /** Saves fields of the concept, and tells the writer when that fails. */
  readonly onChange: (fields: ConceptFields) => void
}
