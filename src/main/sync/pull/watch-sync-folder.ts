import { debugLogger } from '@main/utils/logger'
import { PENDING_SUFFIX, PRESENCE_FILE_NAME } from '../common/constants'
import { watchTree } from '../common/watch-tree'
import { findWorkspaceSyncDir, getOwnDevice } from '../state/sync-folder'

export type SyncFolderListener = {
  readonly onChange: () => void
  /** Apart from `onChange`, so that a heartbeat never starts a pull. */
  readonly onPresence: () => void
  readonly onLost: () => void
}

/** Returns a function that stops the watch, or null when none could start. Never throws. */
export function watchSyncFolder({ onChange, onPresence, onLost }: SyncFolderListener) {
  function report(path: string | null) {
    // The device name is read each time: clone detection may change it.
    if (path?.split('/')[0] === getOwnDevice() || path?.endsWith(PENDING_SUFFIX)) return
    // A client's temporary name for it, too.
    if (path?.includes(PRESENCE_FILE_NAME)) onPresence()
    else onChange()
  }

  try {
    const folder = findWorkspaceSyncDir()
    if (!folder) return null
    return watchTree(folder, {
      onChange: report,
      onLost: error => {
        debugLogger.backup('warn', 'Sync folder watch stopped', error)
        onLost()
      },
    })
  } catch (error) {
    debugLogger.backup('info', 'Sync folder cannot be watched yet', error)
    return null
  }
}
