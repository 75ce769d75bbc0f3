import type { Shell } from '@desktop-shell'
import { debugLogger } from '@main/utils/logger'
import { messageOf } from '@shared/utils/message-of'

/** Tells the writer, without waiting for the answer. */
export function showError(shell: Shell, message: string, detail: string): void {
  shell.dialogs
    .message(shell.focusedWindow, { type: 'error', message, detail, buttons: ['OK'] })
    .catch(error => debugLogger.system('error', 'An error could not be shown', { message, error }))
}

/** For when no window can open: the terminal and a dialog of the system say why. */
export async function endWithMessage(shell: Shell, message: string): Promise<void> {
  console.error(message)
  await shell.showWithoutWindow(message).catch(error =>
    // a system without dialogs leaves it at the terminal
    debugLogger.system('warn', 'No dialog could show why the program ends', { message, error }),
  )
  shell.exit(1)
}

/**
 * The terminal that the program was started from may be closed before it. Without a listener, each line
 * written after that is an uncaught error, whose report is the next such line.
 */
function surviveClosedOutput(): void {
  for (const output of [process.stdout, process.stderr]) output.on('error', () => {})
}

type Report = (title: string, detail: string, error: unknown) => void

/** An error that nothing else caught leaves the program running: the writer's text is still in it. */
export function reportUncaughtErrors(report: Report): void {
  surviveClosedOutput()
  process.on('uncaughtException', error => {
    console.error('UNCAUGHT EXCEPTION:', error)
    const detail = `An unexpected error occurred:\n\n${error.stack ?? error.message}`
    report('Uncaught Exception', detail, error)
  })
  process.on('unhandledRejection', reason => {
    console.error('UNHANDLED REJECTION:', reason)
    const detail = `A promise was rejected without being handled:\n\n${messageOf(reason)}`
    report('Unhandled Promise Rejection', detail, reason)
  })
}
