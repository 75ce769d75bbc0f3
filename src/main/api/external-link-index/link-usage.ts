/*
 * Recomputes a project's stored link counts from the recorded occurrences in one UPDATE, so it has
 * to run after those rows are written, within the same transaction.
 */
import type { Transaction } from '@main/db/database'
import { keepEditTime } from '@shared/db/columns'
import { externalLinkOccurrencesTable, projectExternalLinksTable } from '@shared/db/schemas/search'
import { and, eq, inArray, sql } from 'drizzle-orm'

/** Counts again how often links are used. That is no change of the link: its time stays. */
export function refreshLinkUsage(
  transaction: Transaction,
  projectId: number,
  linkIds?: readonly number[],
): void {
  const usage = transaction
    .select({ sum: sql`coalesce(sum(${externalLinkOccurrencesTable.occurrence_count}), 0)` })
    .from(externalLinkOccurrencesTable)
    .where(eq(externalLinkOccurrencesTable.external_link_id, projectExternalLinksTable.id))
  // Without linkIds the id condition is undefined and and() leaves it out, so the whole project is
  // recounted. A link without occurrences gets 0 and NULL.
  transaction
    .update(projectExternalLinksTable)
    .set({
      usage_count: sql`(${usage})`,
      last_used_at: sql`iif((${usage}) > 0, unixepoch(), NULL)`,
      ...keepEditTime,
    })
    .where(
      and(
        eq(projectExternalLinksTable.project_id, projectId),
        linkIds && inArray(projectExternalLinksTable.id, [...linkIds]),
      ),
    )
    .run()
}
