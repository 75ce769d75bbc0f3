import type { LoopbackServer } from '../server/loopback-server'
import { system } from '../system/system'
import type { Dialogs, Displays } from '../types'
import type { WindowList } from '../windows/window-list'
import { showMessageBox } from './message-box'

const DOUBLE_CLICK_MS = 1000

/**
 * The second click of a double click can ask again before its button is disabled, and the system would show
 * two dialogs. Later a second one opens all the same: the first may lie behind the window.
 */
function createChooser() {
  const openSince = new Map<string, number>()
  return async <Choice>(title: string, dismissed: Choice, choose: () => Promise<Choice>) => {
    const since = openSince.get(title) ?? Number.NEGATIVE_INFINITY
    if (performance.now() - since < DOUBLE_CLICK_MS) return dismissed
    openSince.set(title, performance.now())
    try {
      return await choose()
    } finally {
      openSince.delete(title)
    }
  }
}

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
        stopFollowing?.()
      }
    },
  }
}
