import type { Shell } from '@desktop-shell'
import { isEnteringWorkspace } from '@main/api/setup/enter-workspace'
import { clearDbInstance } from '@main/db/database'
import { pauseDailyBackupChecks, resumeDailyBackupChecks } from './daily-backups'

export type QuitSequence = ReturnType<typeof followQuits>

/** What has to happen before the process ends, and what comes back when the writer stays after all. */
export function followQuits(shell: Shell) {
  let isQuitting = false

  shell.on('beforeQuit', () => {
    isQuitting = true
    pauseDailyBackupChecks()
  })
  shell.on('willQuit', () => clearDbInstance())
  shell.on('allWindowsClosed', () => {
    if (!isEnteringWorkspace()) shell.quit()
  })

  return {
    isQuitting: () => isQuitting,
    resumeAfterCancelledQuit: () => {
      isQuitting = false
      resumeDailyBackupChecks()
    },
  }
}
