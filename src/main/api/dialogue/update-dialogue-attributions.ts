/*
 * Compares the speeches found in a segment's text with the rows stored for it, matched by dialogue
 * id, and writes only the difference. The wanted rows are collected in a map; stored rows that are
 * no longer wanted are deleted, unchanged ones are struck from the map, and what remains is
 * inserted or updated. It all runs in the caller's transaction, so the rows change together with
 * whatever else that transaction writes.
 */
import type { Transaction } from '@main/db/database'
import { preparedQuery } from '@main/db/prepared-query'
import { withoutBrokenCharacters } from '@shared/content/broken-characters'
import {
  type DialogueAttribution,
  extractDialogueAttributions,
} from '@shared/content/dialogue-attributions'
import { now } from '@shared/db/columns'
import { conceptsTable } from '@shared/db/schemas/concept'
import { dialogueAttributionsTable } from '@shared/db/schemas/dialogue'
import { segmentsTable } from '@shared/db/schemas/segment'
import { and, eq, inArray, isNull, sql } from 'drizzle-orm'

type AttributionRow = typeof dialogueAttributionsTable.$inferInsert

/**
 * Makes the stored speeches of a segment those of its text. Only live concepts speak. A chapter holds
 * hundreds of speeches and a save changes one or two: the others are not written again.
 */
export function updateDialogueAttributions(
  transaction: Transaction,
  projectId: number,
  segmentId: number,
  content: unknown,
): void {
  const attributions = extractDialogueAttributions(content)
  assertSegmentOfProject(transaction, projectId, segmentId)
  const liveSpeakers = readLiveSpeakers(transaction, projectId, attributions)
  // If a dialogue id occurs twice in the text, the later speech wins, so the map has one row for
  // each id. Speeches of a speaker who isn't live are left out, and the loop below then deletes
  // their stored rows.
  const rows = new Map(
    attributions
      .filter(({ speakerConceptId }) => liveSpeakers.has(speakerConceptId))
      .map(each => [each.dialogueId, toRow(projectId, segmentId, each)]),
  )
  const known = storedAttributions(transaction).all({ projectId, segmentId })
  // Say a, b and c are stored, and the text now has a, a changed b and a new d. Then c is deleted,
  // a leaves the map, and b and d remain to be written.
  for (const { id, created_at, updated_at, ...stored } of known) {
    const row = rows.get(stored.dialogue_id)
    if (!row) {
      transaction
        .delete(dialogueAttributionsTable)
        .where(eq(dialogueAttributionsTable.id, id))
        .run()
    } else if (isSameRow(row, stored)) {
      rows.delete(stored.dialogue_id)
    }
  }
  for (const row of rows.values()) upsertRow(transaction, row)
}

function assertSegmentOfProject(transaction: Transaction, projectId: number, segmentId: number) {
  // A segment that doesn't exist fails here too, as undefined is never equal to the project's id.
  if (projectOfSegment(transaction).get({ segmentId })?.id !== projectId)
    throw new Error('Dialogue segment does not belong to this project')
}

const projectOfSegment = preparedQuery(database =>
  database
    .select({ id: segmentsTable.project_id })
    .from(segmentsTable)
    .where(eq(segmentsTable.id, sql.placeholder('segmentId'))),
)

/**
 * A speaker who belongs to another project is left out just like one in the trash.
 */
function readLiveSpeakers(
  transaction: Transaction,
  projectId: number,
  attributions: readonly DialogueAttribution[],
): ReadonlySet<number> {
  if (attributions.length === 0) return new Set()
  const speakerIds = new Set(attributions.map(({ speakerConceptId }) => speakerConceptId))
  const speakers = transaction
    .select({ id: conceptsTable.id })
    .from(conceptsTable)
    .where(
      and(
        eq(conceptsTable.project_id, projectId),
        isNull(conceptsTable.deleted_at),
        inArray(conceptsTable.id, [...speakerIds]),
      ),
    )
    .all()
  return new Set(speakers.map(({ id }) => id))
}

const storedAttributions = preparedQuery(database =>
  database
    .select()
    .from(dialogueAttributionsTable)
    .where(
      and(
        eq(dialogueAttributionsTable.project_id, sql.placeholder('projectId')),
        eq(dialogueAttributionsTable.segment_id, sql.placeholder('segmentId')),
      ),
    ),
)

/**
 * Broken characters are removed here, before the comparison and not just before the write.
 * Otherwise such a speech could differ from its stored row at every save and be written again each
 * time.
 */
function toRow(
  projectId: number,
  segmentId: number,
  attribution: DialogueAttribution,
): AttributionRow {
  return {
    project_id: projectId,
    segment_id: segmentId,
    dialogue_id: attribution.dialogueId,
    speaker_concept_id: attribution.speakerConceptId,
    block_id: attribution.blockId,
    dialogue_text: withoutBrokenCharacters(attribution.dialogueText),
    word_count: attribution.wordCount,
    start_offset: attribution.startOffset,
    end_offset: attribution.endOffset,
  }
}

/**
 * Goes through the columns that toRow sets, so a column added there is compared without a change
 * here. Its value has to be a primitive: two Date objects are never strictly equal, and the row
 * would be written at every save.
 */
function isSameRow(row: AttributionRow, stored: AttributionRow): boolean {
  return Object.entries(row).every(
    ([column, value]) => stored[column as keyof AttributionRow] === value,
  )
}

/**
 * A changed speech meets the row with the same project, segment and dialogue id and updates it in
 * place, which keeps its id and created_at.
 */
function upsertRow(transaction: Transaction, row: AttributionRow): void {
  transaction
    .insert(dialogueAttributionsTable)
    .values(row)
    .onConflictDoUpdate({
      target: [
        dialogueAttributionsTable.project_id,
        dialogueAttributionsTable.segment_id,
        dialogueAttributionsTable.dialogue_id,
      ],
      set: { ...row, updated_at: now },
    })
    .run()
}
