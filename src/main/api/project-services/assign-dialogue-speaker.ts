/*
 * Puts a speaker mark on one line of dialogue in a segment's stored document. Three checks come
 * first: the stored text must hash to the value the caller read, the concept must be live in the
 * project, and the line must still come out of a fresh parse without a speaker. Only then is the
 * mark set in the raw JSON, and the update carries the very text that was checked as its expected
 * description.
 */
import { randomUUID } from 'node:crypto'
import { updateSegment } from '@main/api/segment/write-segment'
import { getDb } from '@main/db/database'
import { hashString } from '@main/utils/hash'
import { deserializeDocument } from '@shared/content/repair-document'
import type { RichContentMark, RichContentNode } from '@shared/content/rich-content'
import { parseRichContent } from '@shared/content/schema/rich-content-schema'
import { segmentsTable } from '@shared/db/schemas/segment'
import { dialogueEvents } from '@shared/dialogue/dialogue-events'
import { type DialogueLine, takesOrdinal } from '@shared/dialogue/dialogue-lines'
import { inlineBetween } from '@shared/dialogue/stored-inline'
import { and, eq, isNull } from 'drizzle-orm'
import { readLiveConceptIds } from './service-preferences'

const LINE_FIELDS = ['blockOrdinal', 'startOffset', 'endOffset', 'text'] as const

type Assignment = {
  readonly projectId: number
  readonly segmentId: number
  readonly speakerConceptId: number
  /** Of the stored text that the line was read from. */
  readonly sourceContentHash: string
  readonly line: Pick<DialogueLine, (typeof LINE_FIELDS)[number]>
}

/** Gives a line without a speaker one, in the stored text, unless that has changed since it was read. */
export async function assignDialogueSpeaker(assignment: Assignment) {
  const { projectId, segmentId, speakerConceptId, line } = assignment
  const text = readUnchangedText(assignment)
  const live = readLiveConceptIds(projectId)
  if (!live.has(speakerConceptId)) throw new Error('Speaker not found in project')
  const document = deserializeDocument(text) as RichContentNode
  // The line is looked up in the parsed document but marked in the unparsed one, so its block
  // ordinal and offsets have to mean the same in both.
  const isUnassigned = [...dialogueEvents(parseRichContent(document), live)].some(
    event =>
      event.type === 'line' &&
      event.line.speakerConceptId === null &&
      LINE_FIELDS.every(field => event.line[field] === line[field]),
  )
  if (!isUnassigned) throw new Error('Unassigned dialogue no longer matches this segment')
  const mark = { type: 'dialogueSpeaker', attrs: { dialogueId: randomUUID(), speakerConceptId } }
  const description = withLineMarked(document, line, mark)
  return updateSegment({ id: segmentId, description }, { expectedDescription: text })
}

function readUnchangedText({ projectId, segmentId, sourceContentHash }: Assignment): string {
  const { id, project_id, deleted_at, description, readonly } = segmentsTable
  const segment = getDb()
    .select({ description, readonly })
    .from(segmentsTable)
    .where(and(eq(id, segmentId), eq(project_id, projectId), isNull(deleted_at)))
    .get()
  if (!segment) throw new Error('Segment not found in project')
  if (segment.readonly) throw new Error('Cannot assign dialogue in a read-only segment')
  // A null or empty description fails here whatever hash was sent, so the caller can count on text
  // to deserialize.
  if (!segment.description || hashString(segment.description) !== sourceContentHash) {
    throw new Error('The segment has changed meanwhile. Please try again.')
  }
  return segment.description
}

/** Works on the JSON: the editor's model would drop attributes that this version doesn't know. */
function withLineMarked(
  document: RichContentNode,
  { blockOrdinal, startOffset, endOffset }: Assignment['line'],
  mark: RichContentMark,
): RichContentNode {
  // A mark of the same type is replaced, not doubled, and other marks stay: bold text ends up with
  // two, bold and the speaker.
  const withMark = (child: RichContentNode) => ({
    ...child,
    marks: [...(child.marks ?? []).filter(({ type }) => type !== mark.type), mark],
  })
  let ordinal = 0
  const visit = (node: RichContentNode): RichContentNode => {
    if (!takesOrdinal(node.type)) {
      return node.content ? { ...node, content: node.content.map(visit) } : node
    }
    // The count rises at each block that takes an ordinal, in document order, matched or not. With
    // blockOrdinal 2, the first two such blocks compare as 0 and 1 and come back as they are, and
    // the third is rebuilt.
    if (ordinal++ !== blockOrdinal) return node
    // Cutting at both offsets keeps the mark off words such as “he said” that share a text node
    // with the quotation.
    const content = [
      ...inlineBetween(node, 0, startOffset),
      ...inlineBetween(node, startOffset, endOffset).map(withMark),
      ...inlineBetween(node, endOffset),
    ]
    return { ...node, content }
  }
  return visit(document)
}
