import type { ConceptRecord, SegmentRecord } from '@pages/foundation/data/documents/entity-records'

/** A segment or concept as its screen opens it. */
export type DocumentRecord = SegmentRecord | ConceptRecord
