import { refreshDocumentDerivedData } from '@main/api/derived-data/refresh-derived-data'
import { splitAnchors } from '@main/api/note/split-anchors'
import { recordWordCountActivity } from '@main/api/stats/word-count-activity'
import type { Transaction } from '@main/db/database'
import type { OwnerRow } from '@main/db/owner-row'
import { applyPrimaryDocument } from '@main/document-history/apply-primary-document'
import type { CommittedDocument } from '@main/document-history/document-committed'
import { recordPrimaryChange } from '@main/document-history/primary-history'
import { assertPrimarySaveBase, type SaveBase } from '@main/document-history/save-base'
import { toStoredDocument } from '@main/document-history/stored-document'
import { resolveNewSegmentMentionPlaceholders } from '@shared/content/new-segment-mention'
import { countWordsInContent, safeExtractTextFromContent } from '@shared/content/plain-text'
import { deserialize, type RichContentNode } from '@shared/content/rich-content'
import { normalizeTitleDocument } from '@shared/content/title'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { createSegmentRow } from './create-segment'
import type { SegmentRow } from './segment-patch'

const MAX_NAME_LENGTH = 80

export type MovedText = {
  readonly owner: DocumentOwner
  readonly source: OwnerRow
  readonly base?: SaveBase
  /** The source without the text. It may mention the new segment by the placeholder id. */
  readonly sourceDocument: RichContentNode
  readonly segmentDocument: RichContentNode
  readonly name: string
  readonly place: { readonly folderId: number | null; readonly position: number | null }
  /** Gives the new segment its look. */
  readonly sourceSegment?: SegmentRow
}

/**
 * Moves a part of a document into a segment of its own. All of it happens in the caller's transaction:
 * the text never stands in both places, nor in neither.
 */
export function moveTextToNewSegment(
  transaction: Transaction,
  moved: MovedText,
): { readonly segment: SegmentRow; readonly committed: readonly CommittedDocument[] } {
  const { owner, source, base } = moved
  assertPrimarySaveBase(transaction, owner, base, source.description)
  const anchors = splitAnchors(
    source.project_id,
    owner,
    moved.sourceDocument,
    moved.segmentDocument,
  )
  const created = insertSegment(transaction, { ...moved, segmentDocument: anchors.document })
  anchors.moveAnchorsTo(transaction, created.segment.id)
  const document = resolveNewSegmentMentionPlaceholders(moved.sourceDocument, created.segment)
  const changed = replaceText(transaction, owner, source, document)
  touchProjectInDatabase(source.project_id, transaction)
  return { segment: created.segment, committed: [changed, created.committed] }
}

/** The first words of the text, else the name of where it comes from. */
export function deriveSplitSegmentName(sourceName: string, document: RichContentNode): string {
  const line = safeExtractTextFromContent(document)
    .split(/\r?\n/)
    .map(text => text.trim())
    .find(Boolean)
  if (!line) return `${sourceName} split`
  if (line.length <= MAX_NAME_LENGTH) return line
  // ends before the character that the limit falls into: an emoji is many code units long
  const end = new Intl.Segmenter().segment(line).containing(MAX_NAME_LENGTH - 3)?.index
  return `${line.slice(0, end)}...`
}

function insertSegment(
  transaction: Transaction,
  { source, segmentDocument, name, place, sourceSegment }: MovedText,
) {
  const document = normalizeTitleDocument(segmentDocument, name)
  const wordCount = countWordsInContent(document)
  const segment = createSegmentRow(transaction, {
    projectId: source.project_id,
    ...place,
    name,
    description: document,
    wordCount,
    sourceSegment,
  })
  const owner = { type: 'segment', id: segment.id } as const
  refreshDocumentDerivedData(transaction, owner, segment, deserialize(segment.description))
  const committed = recordWords(transaction, owner, segment, 0, wordCount)
  return { segment, committed }
}

function replaceText(
  transaction: Transaction,
  owner: DocumentOwner,
  source: OwnerRow,
  value: RichContentNode,
): CommittedDocument {
  const { document, columns } = toStoredDocument(owner.type, value, source.name)
  const word_count = countWordsInContent(document)
  applyPrimaryDocument(transaction, owner, source, columns.description, word_count)
  recordPrimaryChange(transaction, owner, source, { ...columns, word_count })
  return recordWords(transaction, owner, source, source.word_count ?? 0, word_count)
}

function recordWords(
  transaction: Transaction,
  owner: DocumentOwner,
  { project_id, name }: Pick<OwnerRow, 'project_id' | 'name'>,
  previousWordCount: number,
  newWordCount: number,
): CommittedDocument {
  const activity = recordWordCountActivity(transaction, {
    projectId: project_id,
    entityType: owner.type,
    entityId: owner.id,
    titleSnapshot: name,
    previousWordCount,
    newWordCount,
  })
  return { owner, activity }
}
