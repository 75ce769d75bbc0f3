import type { Shell, ShellWindow } from '@desktop-shell'
import { testSwitch } from '@main/utils/test-switch'

const IMAGE_EXTENSIONS = ['png', 'jpg', 'jpeg', 'webp', 'gif']

/** The picture files that the writer picks; none when they change their mind. */
export async function chooseImageFiles(shell: Shell, owner: ShellWindow | null): Promise<string[]> {
  const chosen = testSwitch('LARKSPINE_E2E_IMAGE_DIALOG_PATHS')
  if (chosen) {
    return chosen
      .split(',')
      .map(path => path.trim())
      .filter(Boolean)
  }
  const { canceled, filePaths } = await shell.dialogs.open(owner, {
    title: 'Images',
    selects: 'files',
    filters: [{ name: 'Images', extensions: IMAGE_EXTENSIONS }],
  })
  return canceled ? [] : filePaths
}
