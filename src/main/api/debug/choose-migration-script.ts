/*
 * Asks for a script file and then for consent to run it, and returns the path when both were
 * given. A path from the test switch is returned at once, without either dialog.
 */
import type { Shell } from '@desktop-shell'
import { dialogTexts } from '@main/language-packs/interface-texts'
import { testSwitch } from '@main/utils/test-switch'

/** Null when the writer cancels, in the file dialog or at the question after it. */
export async function chooseMigrationScript({
  dialogs,
  focusedWindow,
}: Shell): Promise<string | null> {
  const chosen = testSwitch('LARKSPINE_E2E_IMPORTED_MIGRATION_SCRIPT_PATH')
  if (chosen) return chosen
  const { filePaths } = await dialogs.open(focusedWindow, {
    title: dialogTexts().selectMigrationScript,
    selects: 'file',
    filters: [{ name: 'JavaScript', extensions: ['js', 'mjs', 'cjs'] }],
  })
  const [path] = filePaths
  if (!path) return null
  const { runScript } = dialogTexts()
  const button = await dialogs.message(focusedWindow, {
    type: 'warning',
    message: runScript.message,
    detail: `${path}\n\n${runScript.detail}`,
    buttons: [runScript.cancel, runScript.run],
  })
  // The answer is the index in `buttons`: 0 is cancel and 1 is run, so anything but 1 counts as a
  // refusal.
  return button === 1 ? path : null
}
