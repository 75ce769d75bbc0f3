import type { Shell } from '@desktop-shell'
import { clearDbInstance } from '@main/db/database'
import { debugLogger } from '@main/utils/logger'
import { testSwitch } from '@main/utils/test-switch'
import { flushEditorSavesBeforeQuit } from '@main/windows/close-hold'

/** Ends the program and starts it again. Fails, and changes nothing, while a page holds unsaved text. */
export async function restartApp(shell: Shell): Promise<void> {
  if (testSwitch('LARKSPINE_E2E_DISABLE_APP_RESTART') === '1') {
    debugLogger.system('info', 'Skipping restart because LARKSPINE_E2E_DISABLE_APP_RESTART=1')
    return
  }
  for (const window of shell.windows) await flushEditorSavesBeforeQuit(window)
  clearDbInstance()
  shell.relaunchOnExit()
  shell.exit(0)
}
