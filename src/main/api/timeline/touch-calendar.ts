import type { Transaction } from '@main/db/database'
import { createSignal } from '@main/utils/signal'
import { touchProjectInDatabase } from '../project-activity/touch-project'

/** Signals the project whose dates may read differently now. */
export const calendarChanges = createSignal<number>()

/** Whoever writes a part of a calendar calls this in the same transaction. */
export function touchCalendar(projectId: number, transaction: Transaction): void {
  touchProjectInDatabase(projectId, transaction)
  calendarChanges.notify(projectId)
}
