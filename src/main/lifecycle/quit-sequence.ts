import type { Shell } from '@desktop-shell'
import { isEnteringWorkspace } from '@main/api/setup/enter-workspace'
import { clearDbInstance } from '@main/db/database'
import { startDiscordPresence, stopDiscordPresence } from '@main/discord-presence/discord-presence'
import { drainReadableBackups } from '@main/readable-backup/worker'
import { finishOperations } from '@main/storage/operation-queue'
import { settleSyncBeforeQuit } from '@main/sync/sync-services'
import { pauseDailyBackupChecks, resumeDailyBackupChecks } from './daily-backups'
import { pauseSync, resumeSync } from './sync-lifecycle'

/** What has to happen before the process ends, and what comes back when the writer stays after all. */
export function followQuits(shell: Shell) {
  let isQuitting = false
  /** What still needs the database after the last window has saved and closed. */
  let lastWork: 'waiting' | 'running' | 'done' = 'waiting'

  shell.on('beforeQuit', () => {
    isQuitting = true
    pauseDailyBackupChecks()
    pauseSync()
    void stopDiscordPresence()
  })
  shell.on('willQuit', attempt => {
    if (lastWork === 'done') return clearDbInstance()
    attempt.hold()
    if (lastWork === 'running') return
    lastWork = 'running'
    // Sync comes last: the others write to the database.
    const writing = finishOperations().then(drainReadableBackups)
    Promise.allSettled([writing.finally(settleSyncBeforeQuit)]).then(() => {
      lastWork = 'done'
      shell.quit()
    })
  })
  shell.on('allWindowsClosed', () => {
    if (!isEnteringWorkspace()) shell.quit()
  })
  shell.quitOnSignals()

  return {
    isQuitting: () => isQuitting,
    resumeAfterCancelledQuit: () => {
      isQuitting = false
      shell.cancelRelaunch()
      resumeDailyBackupChecks()
      resumeSync()
      void startDiscordPresence()
    },
  }
}
