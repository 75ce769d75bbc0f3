/*
 * Offers an update manager's actions as request handlers.
 */
import type { UpdateManager } from '@main/updates/update-manager'

/**
 * Drops the work's own result. A failure is logged and thrown again, so a caller sees a rejection
 * and never `success: false`.
 */
const succeeding = (failure: string, work: () => unknown) => async () => {
  try {
    await work()
    return { success: true }
  } catch (error) {
    console.error(failure, error)
    throw error
  }
}

export const createUpdaterIpcHandlers = (updates: UpdateManager) => ({
  checkForUpdates: succeeding('Failed to check for updates:', () => updates.checkForUpdates()),
  downloadUpdate: succeeding('Failed to download update:', () => updates.downloadUpdate()),
  installUpdate: succeeding('Failed to install update:', () => updates.installUpdate()),
  // Stays unwrapped because its result is the answer.
  getUpdateStatus: () => updates.getUpdateStatus(),
  clearUpdateInfo: succeeding('Failed to clear update info:', () => updates.clearUpdateInfo()),
})
