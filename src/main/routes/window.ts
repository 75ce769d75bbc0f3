import type { Shell } from '@desktop-shell'
import { withSender } from '@main/ipc/handler-table'
import { clampAppZoomFactor } from '@main/windows/page-zoom'
import { z } from 'zod'

/** A scale that is no finite number resets the zoom. */
const scaleSchema = z.number().catch(Number.NaN)

/** The buttons that a page draws for its own window. */
export const createWindowIpcHandlers = (shell: Shell) => ({
  minimizeWindow: withSender([], ({ sender }) => shell.windowOf(sender)?.setState('minimized')),
  maximizeWindow: withSender([], ({ sender }) => {
    const window = shell.windowOf(sender)
    return window?.setState(window.state === 'maximized' ? 'normal' : 'maximized')
  }),
  closeWindow: withSender([], ({ sender }) => shell.windowOf(sender)?.close()),
  isWindowMaximized: withSender([], ({ sender }) => shell.windowOf(sender)?.state === 'maximized'),
  setAppZoom: withSender([scaleSchema], async ({ sender }, scale) => {
    const factor = clampAppZoomFactor(scale)
    await sender.setZoomFactor(factor)
    return factor
  }),
  // The unload guard swallows `location.reload()`, and a page must start anew over a replaced database.
  reloadPage: withSender([], ({ sender }) => sender.reload()),
  getAppZoom: withSender([], ({ sender }) => sender.zoomFactor),
})
