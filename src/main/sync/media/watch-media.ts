/*
 * Watches the project folder and reports changes to syncable media; a watch that can't be started
 * gives null instead of an error.
 */
import { getProjectDirSync } from '@main/storage/setup-record'
import { isSyncableMediaPath } from '@main/storage/workspace-paths'
import { debugLogger } from '@main/utils/logger'
import { watchTree } from '../common/watch-tree'

/** Notices changes that touch no row: a regenerated picture, a music pack. */
export function watchWorkspaceMedia(onChange: () => void, onLost: () => void) {
  try {
    return watchTree(getProjectDirSync(), {
      skips: path => !isSyncableMediaPath(path),
      // An event without a path is ignored.
      onChange: path => path && isSyncableMediaPath(path) && onChange(),
      onLost: error => {
        debugLogger.backup('warn', 'Workspace media watch stopped', error)
        onLost()
      },
    })
  } catch (error) {
    // `onLost` is not called here; the caller learns of it by the null.
    debugLogger.backup('info', 'Workspace media cannot be watched yet', error)
    return null
  }
}
