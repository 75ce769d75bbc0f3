/*
 * Creates the main window where it was last placed and attaches its handlers before anyone loads
 * its page. Two paths lead to a question for the writer: the close hold asks when the page does
 * not confirm its saves in time, and `unloadRefused` asks when the page itself refuses to go. Both
 * use `confirmClose`, which shows the dialog and logs the answer.
 */
import type { MessageBoxOptions, Shell, ShellWindow } from '@desktop-shell'
import { beginEditorRecoverySession } from '@main/api/editor-save/recovery-copies'
import { trustPage } from '@main/ipc/trusted-senders'
import { debugLogger, startupStep } from '@main/utils/logger'
import { getFailedSaveDialogCopy } from './close-guard-copy'
import { type CloseHoldOptions, flushEditorSavesBeforeClose } from './close-hold'
import { expectDocument } from './editor-save-flush'
import { logPageEvents } from './page-log'
import { loadWindowPlacement, rememberWindowPlacement } from './window-placement'

const MAIN_WINDOW_DEFAULT_BOUNDS = { width: 1600, height: 900 }
const MAIN_WINDOW_MIN_BOUNDS = { width: 400, height: 400 }

export type MainWindowOptions = Omit<CloseHoldOptions, 'confirmCloseWhileSaving'> & {
  /** Where the window's place is kept from one start to the next. */
  readonly placementFile: string
}

/** The window where the writer works. Its page is not loaded yet. */
export async function openMainWindow(
  shell: Shell,
  { placementFile, ...closing }: MainWindowOptions,
): Promise<ShellWindow> {
  await startupStep('Wait for desktop shell', shell.whenReady)
  const minSize = MAIN_WINDOW_MIN_BOUNDS
  const placement = loadWindowPlacement(placementFile, shell.displays, minSize)
  const window = await startupStep('Create main window', () =>
    shell.openWindow({
      bounds: placement?.bounds ?? MAIN_WINDOW_DEFAULT_BOUNDS,
      state: placement?.state,
      minSize,
    }),
  )
  trustPage(window.page, shell.addressOf('index.html'))
  logPageEvents(window.page, 'Main window')
  // Must run before the page is loaded. Until `domReady`, a close then waits up to 30 seconds for
  // the page instead of 5.
  expectDocument(window)
  window.page.on('domReady', beginEditorRecoverySession)
  rememberWindowPlacement(window, placementFile, shell.displays, minSize)
  flushEditorSavesBeforeClose(window, {
    ...closing,
    confirmCloseWhileSaving: () => {
      // Read when the question is asked, not when the window opens, so a translation that the page
      // hands over later is used.
      const copy = getFailedSaveDialogCopy()
      return confirmClose(shell, window, {
        message: copy.stillSavingMessage,
        detail: copy.stillSavingDetail,
        buttons: [copy.keepOpen, copy.closeAnyway],
      })
    },
  })
  let isAsked = false
  window.page.on('unloadRefused', async refusal => {
    // whoever presses the close button again has the question before them already
    if (isAsked) return
    isAsked = true
    const { message, detail, keepOpen, closeWithoutSaving } = getFailedSaveDialogCopy()
    // The order matters: `confirmClose` takes the button at index 1 as consent, so the one that
    // keeps the window open must come first.
    const buttons = [keepOpen, closeWithoutSaving]
    const question = confirmClose(shell, window, { message, detail, buttons })
    // Released even when the dialog fails. Otherwise the flag would stay set and every later
    // refusal would be ignored without a question.
    const closesAnyway = await question.finally(() => {
      isAsked = false
    })
    if (closesAnyway) refusal.closeAnyway()
    else closing.onCloseCancelled()
  })
  return window
}

async function confirmClose(
  shell: Shell,
  window: ShellWindow,
  question: Omit<MessageBoxOptions, 'type'>,
): Promise<boolean> {
  // Any answer other than index 1 leaves the window open.
  const closedAnyway = (await shell.dialogs.message(window, { type: 'warning', ...question })) === 1
  const { message } = question
  debugLogger.system('warn', 'Window close requested over unsaved text', { message, closedAnyway })
  return closedAnyway
}
