/*
 * Reads and stores whether the tutorial is completed; only the setter has an argument to check.
 */
import { getTutorialCompleted, setTutorialCompleted } from '@main/api/setup/setup-settings'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'

export const tutorialIpcHandlers = {
  getTutorialCompleted,
  setTutorialCompleted: checked([z.boolean()], setTutorialCompleted),
}
