import type { ShellWindow } from '@desktop-shell'
import { debugLogger } from '@main/utils/logger'
import type { EditorSaveFlushResult } from '@shared/bridge/page-events'
import { canAskPage, requestEditorSaveFlush } from './editor-save-flush'

const PRE_FLUSHED_CLOSE_WINDOW_MS = 10_000

/** Windows whose next close goes through without another flush. */
const windowsReadyToClose = new WeakSet<ShellWindow>()

export type CloseHoldOptions = {
  readonly isQuitting: () => boolean
  readonly quit: () => void
  /** Asks the writer when the page has not confirmed in time; true closes all the same. */
  readonly confirmCloseWhileSaving: () => Promise<boolean>
  readonly onCloseCancelled: () => void
}

/** Holds every close of the window until its page has handed over what the writer typed. */
export function flushEditorSavesBeforeClose(window: ShellWindow, options: CloseHoldOptions): void {
  let isDeciding = false

  window.on('close', attempt => {
    if (windowsReadyToClose.delete(window) || !canAskPage(window)) return
    attempt.hold()
    if (isDeciding) return
    isDeciding = true
    const wasQuitting = options.isQuitting()
    decideClose(window, options).then(decision => {
      isDeciding = false
      if (window.isDestroyed) return
      if (decision === 'stay') return options.onCloseCancelled()
      windowsReadyToClose.add(window)
      // holding the close has ended the quit it belonged to
      if (wasQuitting || options.isQuitting()) options.quit()
      else window.close()
      // a page that hangs would never answer an ordinary close
      if (decision === 'force') window.destroy()
    })
  })
}

/** After "failed" the page itself refuses to go, and that is where the writer is asked. */
async function decideClose(
  window: ShellWindow,
  options: CloseHoldOptions,
): Promise<'close' | 'force' | 'stay'> {
  if ((await requestEditorSaveFlush(window)) !== 'timed-out') return 'close'
  if (window.isDestroyed) return 'stay'
  try {
    return (await options.confirmCloseWhileSaving()) ? 'force' : 'stay'
  } catch (error) {
    debugLogger.system('error', 'Close confirmation failed', error)
    return 'stay'
  }
}

/** What must not go on while the page still holds text. */
export class EditorSavesNotFlushedError extends Error {
  constructor(readonly result: EditorSaveFlushResult) {
    super(`Editor saves did not finish before quitting (${result})`)
  }
}

/** For steps that end the program by themselves: fails unless every text is in the database. */
export async function flushEditorSavesBeforeQuit(window: ShellWindow): Promise<void> {
  if (!canAskPage(window)) return
  const result = await requestEditorSaveFlush(window)
  if (result !== 'saved') throw new EditorSavesNotFlushedError(result)
  windowsReadyToClose.add(window)
  setTimeout(() => windowsReadyToClose.delete(window), PRE_FLUSHED_CLOSE_WINDOW_MS).unref()
}
