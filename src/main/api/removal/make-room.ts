import type { StoredRow } from '@main/db/row-changes'
import { freeLabelName } from '../label/label-records'
import { freeMonthNumber } from '../timeline/months'

/** Another tag of this name may have been made since, or a month, which took the free number. */
export function makeRoom(table: string, row: StoredRow): StoredRow {
  const place = { id: Number(row.id), project_id: Number(row.project_id) }
  if (table === 'months') freeMonthNumber({ ...place, number: Number(row.number) })
  if (table !== 'labels' || row.deleted_at) return row
  return { ...row, name: freeLabelName({ ...place, name: String(row.name) }) }
}
