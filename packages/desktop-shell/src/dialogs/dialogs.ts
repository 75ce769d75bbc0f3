/*
 * Builds the program's dialogs from two sources: the system's own choosers for files and folders,
 * and a browser window for messages. Opening and saving share one chooser that goes by title, so a
 * quick repeat of a title whose dialog is still open is answered as dismissed.
 */
import type { LoopbackServer } from '../server/loopback-server'
import { system } from '../system/system'
import type { Dialogs, Displays } from '../types'
import type { WindowList } from '../windows/window-list'
import { createChooser } from './choose-once'
import { showMessageBox } from './message-box'

export function createDialogs(
  windows: WindowList,
  server: LoopbackServer,
  displays: Displays,
): Dialogs {
  const chooseOnce = createChooser()
  return {
    open: async (_owner, options) => {
      const filePaths = await chooseOnce<string[]>(options.title, [], () =>
        system.chooseFiles(options),
      )
      // A swallowed double click gives the empty list too, so callers see it as canceled.
      return { canceled: filePaths.length === 0, filePaths }
    },
    save: async (_owner, options) => {
      const filePath = await chooseOnce(options.title, null, () => system.chooseNewFile(options))
      return filePath === null ? { canceled: true } : { canceled: false, filePath }
    },
    message: async (owner, options) => {
      const browser = await windows.start()
      const around = owner?.bounds ?? displays.primary.workArea
      const box = await showMessageBox(browser, server, around, options)
      const stopFollowing = owner?.on('focus', box.bringForward)
      try {
        return await box.answer
      } finally {
        // Without this, focusing the owner would go on calling for a box that has been answered.
        stopFollowing?.()
      }
    },
  }
}
