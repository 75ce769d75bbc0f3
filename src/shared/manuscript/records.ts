import type { manuscriptEntriesTable, manuscriptsTable } from '../db/schemas/manuscript'
import type { ManuscriptCover } from './cover'
import type { ManuscriptFormat } from './publication-layout'
import type {
  EmptySpaceVariant,
  ManuscriptEntryType,
  ManuscriptSectionKind,
  PageNumberMode,
  PageNumberStyle,
  PublicationRole,
  SectionStartRule,
} from './vocabulary'

export type ManuscriptRow = typeof manuscriptsTable.$inferSelect
export type ManuscriptEntryRow = typeof manuscriptEntriesTable.$inferSelect

export type ManuscriptListItem = Pick<ManuscriptRow, 'id' | 'name'> & {
  /** Its contents page. */
  readonly contentsSegmentId: number | null
}

export type ManuscriptSection = {
  readonly id: number
  readonly manuscriptId: number
  readonly kind: ManuscriptSectionKind
  readonly pageNumbering: {
    readonly mode: PageNumberMode
    readonly style: PageNumberStyle
    readonly startAt: number
  }
  readonly startRule: SectionStartRule
  readonly runningVisibility: { readonly showHeader: boolean; readonly showFooter: boolean }
}

export type ManuscriptEntry = {
  readonly id: number
  readonly manuscriptId: number
  readonly sectionId: number
  readonly sectionKind: ManuscriptSectionKind
  readonly type: ManuscriptEntryType
  readonly segmentId: number | null
  /** Of a header or footer entry, its running text. */
  readonly title: string
  readonly displayTitle: string | null
  readonly description: string | null
  readonly position: number
  readonly showTitle: number
  readonly emptySpaceVariant: EmptySpaceVariant | null
  readonly publicationRole: PublicationRole | null
  readonly createdAt: Date
  readonly updatedAt: Date
  readonly segmentName: string | null
  readonly folderColor: string | null
  readonly wordCount: number | null
  /** How often the manuscript places this segment, and which of those this is, from 1. */
  readonly occurrenceCount: number | null
  readonly occurrenceIndex: number | null
  readonly children: readonly never[]
}

export type ManuscriptDetail = ManuscriptRow & {
  readonly format: ManuscriptFormat
  readonly cover?: ManuscriptCover
  readonly entries: readonly ManuscriptEntry[]
  readonly sections: readonly ManuscriptSection[]
  readonly stats: { readonly totalWords: number; readonly segments: number }
}

export type ManuscriptContentRow = {
  readonly entryId: number
  readonly segmentId: number
  readonly name: string
  /** The stored document as JSON text. */
  readonly description: string | null
  readonly contentHash: string | null
  readonly wordCount: number | null
}
