import type { Transaction } from '@main/db/database'
import { deserialize } from '@shared/content/rich-content'
import type { conceptsTable } from '@shared/db/schemas/concept'
import { segmentsTable } from '@shared/db/schemas/segment'
import { and, eq, isNull, sql } from 'drizzle-orm'
import { updateDialogueAttributions } from './update-dialogue-attributions'

type Speaker = Pick<typeof conceptsTable.$inferSelect, 'id' | 'project_id'>

/**
 * A segment that is saved while one of its speakers is in the trash loses that speaker's attributions,
 * though its text keeps them. They come back with the concept.
 */
export function restoreSpeakerLines(transaction: Transaction, { id, project_id }: Speaker): void {
  const speeches = `"speakerConceptId":${id}`
  const segments = transaction
    .select({ id: segmentsTable.id, description: segmentsTable.description })
    .from(segmentsTable)
    .where(
      and(
        eq(segmentsTable.project_id, project_id),
        isNull(segmentsTable.deleted_at),
        sql`instr(${segmentsTable.description}, ${speeches}) > 0`,
      ),
    )
    .all()
  for (const { id: segmentId, description } of segments) {
    updateDialogueAttributions(transaction, project_id, segmentId, deserialize(description))
  }
}
