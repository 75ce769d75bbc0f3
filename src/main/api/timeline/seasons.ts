import type { Season } from '@shared/calendar/calendar'
import type { NewRow, RowChanges } from '@shared/calendar/request-fields'
import { seasonsTable } from '@shared/db/schemas/calendar'
import { createRow, deleteRow, reorderRows, updateRow } from './calendar-rows'

export const createSeason = (season: NewRow<Season>) => createRow(seasonsTable, season)

export const updateSeason = (changes: RowChanges<Season>) => updateRow(seasonsTable, changes)

export const deleteSeason = (id: number) => deleteRow(seasonsTable, id)

export const reorderSeasons = (projectId: number, ids: readonly number[]) =>
  reorderRows(seasonsTable, projectId, ids)
