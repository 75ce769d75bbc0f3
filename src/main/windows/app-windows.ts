/*
 * Opens the main and the set-up window, remembers them, and puts the second in place of the first
 * when the main page can't be loaded or crashes again too soon. Both failures go through
 * `replaceWithRecovery`, which records why, opens the set-up window if none is open and then
 * destroys the main one. The getters of the returned object read the same variables and give null
 * for a window that has been destroyed, so callers should ask anew rather than keep a window.
 */
import type { Shell, ShellWindow } from '@desktop-shell'
import { trustPage } from '@main/ipc/trusted-senders'
import { debugLogger } from '@main/utils/logger'
import { openMainWindow } from './main-window'
import { logPageEvents } from './page-log'

/** A page that dies again within this time would die for ever. */
const CRASH_LOOP_MS = 60_000
const SETUP_WINDOW_SIZE = { width: 1200, height: 800 }

/** Text keys of what the set-up window says when it had to take the main window's place. */
export type RecoveryMessage = 'setup.recovery.startupFailed' | 'setup.recovery.windowCrashed'

type Recovery = {
  readonly message: RecoveryMessage
  /** Why the workspace did not open, in the writer's words. */
  readonly reason: string | null
}

export type AppWindowsOptions = {
  readonly placementFile: string
  readonly isQuitting: () => boolean
  readonly onCloseCancelled: () => void
  /** The writer has come back to the main window. */
  readonly onMainFocus: () => void
}

export type AppWindows = ReturnType<typeof createAppWindows>

/** The main window and the set-up window: at most one of each. */
export function createAppWindows(shell: Shell, options: AppWindowsOptions) {
  let mainWindow: ShellWindow | null = null
  let setupWindow: ShellWindow | null = null
  let recovery: Recovery | null = null
  // Puts the first crash infinitely far from the one before, so it is answered with a reload. With
  // 0, a crash in the first minute of the process would count as a repeat.
  let lastCrash = Number.NEGATIVE_INFINITY

  async function openMain(): Promise<void> {
    const window = await openMainWindow(shell, { ...options, quit: shell.quit })
    mainWindow = window
    window.on('focus', options.onMainFocus)
    window.page.on('gone', () => bringPageBack(window))
    await window.page
      .load('index.html#/overview')
      .catch(() => replaceWithRecovery(window, 'setup.recovery.startupFailed'))
  }

  async function openSetup(): Promise<void> {
    const window = await shell.openWindow({ bounds: SETUP_WINDOW_SIZE, isFixedSize: true })
    setupWindow = window
    trustPage(window.page, shell.addressOf('setup.html'))
    logPageEvents(window.page, 'Setup window')
    await window.page.load('setup.html')
  }

  async function openRecovery(
    message: RecoveryMessage,
    reason: string | null = null,
  ): Promise<void> {
    // While the program quits, nothing is opened or recorded, but `replaceWithRecovery` still goes
    // on to destroy the main window.
    if (options.isQuitting()) return
    recovery = { message, reason }
    debugLogger.system('warn', 'Opening setup in recovery mode', recovery)
    if (!isOpen(setupWindow)) await openSetup()
  }

  function bringPageBack(window: ShellWindow): void {
    if (options.isQuitting() || window.isDestroyed) return
    const now = performance.now()
    // Measured from the crash before: crashes at 10 s and 50 s are 40 s apart, so the second
    // replaces the window. At 10 s and 80 s the page is reloaded both times.
    const isLoop = now - lastCrash < CRASH_LOOP_MS
    lastCrash = now
    const replace = () => replaceWithRecovery(window, 'setup.recovery.windowCrashed')
    if (isLoop) replace()
    else window.page.reload().catch(replace)
  }

  async function replaceWithRecovery(window: ShellWindow, message: RecoveryMessage): Promise<void> {
    // The set-up window comes first, so the writer is not left without a window in between. If it
    // can't be opened, the main window is not destroyed.
    await openRecovery(message)
    window.destroy()
  }

  return {
    openMain,
    openSetup,
    openRecovery,
    get main() {
      return isOpen(mainWindow) ? mainWindow : null
    },
    get setup() {
      return isOpen(setupWindow) ? setupWindow : null
    },
    get recovery() {
      return recovery
    },
    async bringForward() {
      // Uses `this`, so it must be called on the returned object. The main window is preferred,
      // and with neither open nothing happens.
      await (this.main ?? this.setup)?.focus()
    },
  }
}

const isOpen = (window: ShellWindow | null): window is ShellWindow =>
  window !== null && !window.isDestroyed
