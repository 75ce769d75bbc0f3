import { getDb } from '@main/db/database'
import { conceptsTable } from '@shared/db/schemas/concept'
import { conceptDatesTable } from '@shared/db/schemas/timeline'
import { and, eq, isNull, max, min } from 'drizzle-orm'
import { getErasByProject } from './calendar-reads'

export type YearSpan = { readonly earliestYear: number; readonly latestYear: number }

/** Spans the eras and the events of the older timeline; date attributes take no part. */
export function calculateEarliestLatestDates(projectId: number): YearSpan | null {
  const events = getDb()
    .select({ first: min(conceptDatesTable.start_year), last: max(conceptDatesTable.start_year) })
    .from(conceptDatesTable)
    .innerJoin(conceptsTable, eq(conceptsTable.id, conceptDatesTable.concept_id))
    .where(
      and(
        eq(conceptsTable.project_id, projectId),
        isNull(conceptsTable.deleted_at),
        isNull(conceptDatesTable.deleted_at),
      ),
    )
    .get()
  const years = getErasByProject(projectId)
    .flatMap(era => [era.starts_at_year, era.start_date_year, era.end_year])
    .concat(events?.first ?? null, events?.last ?? null)
    .filter(year => year !== null)
  if (years.length === 0) return null
  return { earliestYear: Math.min(...years), latestYear: Math.max(...years) }
}
