import type { SqliteConnection } from '@main/db/open-database'
import { tableExists } from '@main/db/schema-queries'
import { normalizeTitleDocument } from '@shared/content/title'
import { attributesTable, linkedDatesTable } from '@shared/db/schemas/concept'
import {
  endDate,
  type LegacyCalendar,
  type LegacySpan,
  readLegacyCalendar,
} from './legacy-calendar'
import type { DataMigration, MigrationContext } from './migration'
import {
  DOCUMENT_TABLES,
  type DocumentRow,
  keepWordTotals,
  parseDocument,
  rowsOf,
  writeDocument,
} from './stored-documents'

type LegacyDate = LegacySpan &
  Readonly<{
    id: number
    project_id: number | null
    concept_id: number | null
    label: string
    era_id: number | null
    description: string | null
    color: string | null
    position: number | null
    deleted_at: number | null
  }>

type Owner = Readonly<{ type: 'concept' | 'segment'; id: number; project_id: number }>

/** Dates once stood in a table of their own. Each becomes an attribute of its owners, or is archived with a reason. */
export const runLegacyDatesToAttributesV1Migration: DataMigration = context => {
  const { sqlite } = context
  if (!tableExists(sqlite, 'concept_dates')) return 'postponed'
  const calendars = new Map<number, LegacyCalendar>()
  for (const date of rowsOf<LegacyDate>(sqlite, 'concept_dates')) {
    const owners = ownersOf(sqlite, date)
    const projectId = owners[0]?.project_id
    if (date.deleted_at !== null) archive(sqlite, date, 'soft-deleted')
    else if (projectId === undefined) archive(sqlite, date, 'orphan')
    else if ([date, ...owners].some(({ project_id }) => (project_id ?? projectId) !== projectId))
      archive(sqlite, date, 'cross-project')
    else {
      if (!calendars.has(projectId)) calendars.set(projectId, readLegacyCalendar(sqlite, projectId))
      addAttributes(context, date, owners, calendars.get(projectId)!)
      for (const owner of owners) quoteDescription(sqlite, date, owner)
    }
  }
  sqlite.exec(
    'DELETE FROM timeline_date_concepts; DELETE FROM timeline_date_segments; DELETE FROM concept_dates',
  )
  return keepWordTotals(context)
}

const ownersOf = (sqlite: SqliteConnection, { id, concept_id }: LegacyDate) =>
  sqlite
    .prepare<{ id: number; concept_id: number | null }, Owner>(
      `SELECT 'concept' AS type, id, project_id, id IS NOT @concept_id AS rank FROM concepts
        WHERE id = @concept_id OR id IN (SELECT concept_id FROM timeline_date_concepts WHERE date_id = @id)
      UNION ALL SELECT 'segment', id, project_id, 2 FROM segments
        WHERE id IN (SELECT segment_id FROM timeline_date_segments WHERE date_id = @id)
      ORDER BY rank, id`,
    )
    .all({ id, concept_id })

const ARCHIVED_COLUMNS =
  'project_id, concept_id, label, start_year, start_month, start_day, duration_days, era_id, description, color, position, deleted_at'

function archive(sqlite: SqliteConnection, { id }: LegacyDate, reason: string): void {
  sqlite
    .prepare(
      `INSERT INTO legacy_orphan_dates (source_date_id, reason, ${ARCHIVED_COLUMNS}) SELECT id, ?, ${ARCHIVED_COLUMNS} FROM concept_dates WHERE id = ?`,
    )
    .run(reason, id)
}

/** Several owners share one linked date. */
function addAttributes(
  { transaction }: MigrationContext,
  date: LegacyDate,
  owners: readonly Owner[],
  calendar: LegacyCalendar,
): void {
  const { start_year, start_month, start_day, era_id, label, color, position } = date
  const range = {
    start_year,
    start_month,
    start_day,
    start_era_id: era_id,
    ...endDate(date, calendar),
    end_era_id: era_id,
  }
  const link = () =>
    transaction
      .insert(linkedDatesTable)
      .values({ ...range, project_id: owners[0]!.project_id })
      .returning()
      .get().id
  const when = owners.length > 1 ? { linked_date_id: link() } : range
  for (const { type, id } of owners) {
    transaction
      .insert(attributesTable)
      .values({
        entity_type: type,
        entity_id: id,
        key: label,
        value: '',
        attribute_type: 'date',
        color,
        position,
        ...when,
      })
      .run()
  }
}

/** An attribute has no description, so the date's goes under the owner's title as a quotation. */
function quoteDescription(sqlite: SqliteConnection, date: LegacyDate, owner: Owner): void {
  if (!date.description?.trim()) return
  const table = DOCUMENT_TABLES[owner.type]
  const { name, description } = sqlite
    .prepare<[number], DocumentRow>(`SELECT name, description FROM ${table} WHERE id = ?`)
    .get(owner.id)!
  const stored = parseDocument(description)
  if (!stored) {
    archive(sqlite, date, 'unreadable-owner-content')
    return
  }
  const document = normalizeTitleDocument(stored, name)
  const quote = {
    type: 'blockquote',
    content: [{ type: 'paragraph', content: [{ type: 'text', text: date.description }] }],
  }
  writeDocument(sqlite, table, owner.id, {
    ...document,
    content: document.content?.toSpliced(1, 0, quote),
  })
}
