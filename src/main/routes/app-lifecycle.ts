/*
 * Binds the shell to the restart call, which takes no page arguments.
 */
import type { Shell } from '@desktop-shell'
import { restartApp } from '@main/lifecycle/restart'

export const createAppLifecycleIpcHandlers = (shell: Shell) => ({
  restartApp: () => restartApp(shell),
})
