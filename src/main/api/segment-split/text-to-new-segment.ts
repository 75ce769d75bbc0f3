import { refreshDocumentDerivedData } from '@main/api/derived-data/refresh-derived-data'
import { withCurrentNames } from '@main/api/entity-links/current-names'
import { splitAnchors } from '@main/api/note/split-anchors'
import { createSegmentRow } from '@main/api/segment/create-segment'
import type { SegmentRow } from '@main/api/segment/segment-patch'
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
import {
  getTitleFromDocument,
  normalizeTitleDocument,
  withHeadingAsTitle,
} from '@shared/content/title'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { touchProjectInDatabase } from '../project-activity/touch-project'

const MAX_NAME_LENGTH = 80
/** The number of a note at the end of the text. */
const REFERENCE = /\[\d+\]/g

type TextOfSegment = {
  readonly document: RichContentNode
  /** As the writer typed it. Without one, the text names its segment. */
  readonly name?: string
}

type NewSegment = {
  readonly segment: SegmentRow
  /** Whether its title stood in the text before. */
  readonly hasOwnTitle: boolean
}

type MovedTexts = {
  readonly owner: DocumentOwner
  readonly source: OwnerRow
  readonly base?: SaveBase
  /** The source without the texts. It may mention the first new segment by the placeholder id. */
  readonly sourceDocument: RichContentNode
  /** In their order. Each becomes a segment. */
  readonly texts: readonly TextOfSegment[]
  readonly fallbackName: string
  readonly place: { readonly folderId: number | null; readonly position: number | null }
  /** Gives the new segment its look. */
  readonly sourceSegment?: SegmentRow
}

/**
 * Moves parts of a document into segments of their own. All of it happens in the caller's transaction:
 * the text never stands in both places, nor in neither.
 */
export function moveTextToNewSegments(
  transaction: Transaction,
  moved: MovedTexts,
): {
  readonly segments: readonly NewSegment[]
  readonly committed: readonly CommittedDocument[]
} {
  const { owner, source, base, sourceDocument, texts } = moved
  assertPrimarySaveBase(transaction, owner, base, source.description)
  const segments: NewSegment[] = []
  const committed: CommittedDocument[] = []
  // from the last one, as a note on a passage that is cut finds its other part in the texts before
  for (const [at, { document, name }] of [...texts.entries()].reverse()) {
    const current = withCurrentNames(transaction, source.project_id, document)
    const text = nameText(current, name, moved.fallbackName)
    const before = [sourceDocument, ...texts.slice(0, at).map(({ document }) => document)]
    const kept = { type: 'doc', content: before }
    const anchors = splitAnchors(source.project_id, owner, kept, text.document)
    const created = insertSegment(transaction, moved, text.name, anchors.document)
    anchors.moveAnchorsTo(transaction, created.segment.id)
    segments.unshift({ segment: created.segment, hasOwnTitle: text.hasOwnTitle })
    committed.push(created.committed)
  }
  const document = resolveNewSegmentMentionPlaceholders(sourceDocument, segments[0]!.segment)
  committed.push(replaceText(transaction, owner, source, document))
  touchProjectInDatabase(source.project_id, transaction)
  return { segments, committed }
}

/** A text that begins with a heading has its title there; it would stand twice otherwise. */
function nameText(document: RichContentNode, given: string | undefined, fallbackName: string) {
  const name = given?.trim()
  const titled = withHeadingAsTitle(document)
  const title = titled && getTitleFromDocument(titled, fallbackName)
  return titled && title && (!name || name === title)
    ? { name: title, document: titled, hasOwnTitle: true }
    : { name: name || firstLineOf(document, fallbackName), document, hasOwnTitle: false }
}

function firstLineOf(document: RichContentNode, fallbackName: string): string {
  const line = safeExtractTextFromContent(document, 'asWritten')
    .split(/\r?\n/)
    .map(text => text.replaceAll(REFERENCE, '').trim())
    .find(Boolean)
  if (!line) return `${fallbackName} split`
  if (line.length <= MAX_NAME_LENGTH) return line
  // ends before the character that the limit falls into: an emoji is many code units long
  const end = new Intl.Segmenter().segment(line).containing(MAX_NAME_LENGTH - 3)?.index
  return `${line.slice(0, end)}...`
}

function insertSegment(
  transaction: Transaction,
  { source, place, sourceSegment }: MovedTexts,
  name: string,
  text: RichContentNode,
) {
  const document = normalizeTitleDocument(text, name)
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
  return { segment, committed: { owner, activity: null } }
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
  // moved words were not written
  return { owner, activity: null }
}
