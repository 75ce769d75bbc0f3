import {
  getSetupFromStore,
  getSetupStore,
  type Setup,
  updateSetupRecord,
} from '@main/storage/setup-record'
import { debugLogger } from '@main/utils/logger'

/** The connection stays open: all projects share one database. */
export function setCurrentProjectId(currentProjectId: number | null): void {
  updateSetupRecord({ currentProjectId })
}

export function updateSetupName(text: string): Setup {
  const name = text.trim()
  if (!name) throw new Error('Name cannot be empty')
  getSetupFromStore()
  updateSetupRecord({ name })
  return getSetupFromStore()
}

export function getTutorialCompleted(): boolean {
  return getSetupStore().get('setup')?.tutorial_completed ?? false
}

/** Not worth a failure that the writer sees: at worst the tutorial is offered once more. */
export function setTutorialCompleted(completed: boolean): boolean {
  try {
    updateSetupRecord({ tutorial_completed: completed })
  } catch (error) {
    debugLogger.system('error', 'Error setting tutorial status', error)
  }
  return completed
}
