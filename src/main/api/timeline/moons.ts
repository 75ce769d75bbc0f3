import { getDb } from '@main/db/database'
import { debugLogger } from '@main/utils/logger'
import type { Moon } from '@shared/calendar/calendar'
import type { NewRow, RowChanges } from '@shared/calendar/request-fields'
import { moonsTable } from '@shared/db/schemas/calendar'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { createRow, deleteRow, listRows, type Touch, updateRow } from './calendar-rows'

const CATEGORY = 'timeline-perf'

export const getMoonsByProject = (projectId: number): Moon[] =>
  timedTimelineOperation('moons:getByProject', { projectId }, () => {
    const moons = listRows(moonsTable, projectId, getDb())
    debugLogger.debug(CATEGORY, 'moons:getByProject:result', { projectId, count: moons.length })
    return moons
  })

export const createMoon = (moon: NewRow<Moon> & { readonly cycleLengthDays: number }) =>
  timedTimelineOperation('moons:create', { projectId: moon.projectId, name: moon.name }, () =>
    createRow(moonsTable, moon, timedTouch('moons:create', {})),
  )

export const updateMoon = (changes: RowChanges<Moon>) =>
  timedTimelineOperation('moons:update', { id: changes.id }, () =>
    updateRow(moonsTable, changes, timedTouch('moons:update', { id: changes.id })),
  )

export const deleteMoon = (id: number) =>
  timedTimelineOperation('moons:delete', { id }, () =>
    deleteRow(moonsTable, id, timedTouch('moons:delete', { id })),
  )

const timedTouch =
  (name: string, details: object): Touch =>
  (projectId, transaction) =>
    timedTimelineOperation(`${name}:touchProject`, { ...details, projectId }, () =>
      touchProjectInDatabase(projectId, transaction),
    )

function timedTimelineOperation<Result>(name: string, details: object, work: () => Result): Result {
  const startedAt = performance.now()
  const timed = () => ({
    ...details,
    durationMs: Math.round((performance.now() - startedAt) * 100) / 100,
  })
  try {
    const result = work()
    debugLogger.debug(CATEGORY, name, timed())
    return result
  } catch (error) {
    debugLogger.error(CATEGORY, `${name}:failed`, { ...timed(), error })
    throw error
  }
}
