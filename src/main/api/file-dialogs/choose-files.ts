import type { OpenDialogOptions, Shell, ShellWindow } from '@desktop-shell'
import { testSwitch } from '@main/utils/test-switch'

/** The files that the writer picks; none on cancel. A test lists them, with commas, in `switchName`. */
export async function chooseFiles(
  { dialogs }: Pick<Shell, 'dialogs'>,
  owner: ShellWindow | null,
  switchName: Parameters<typeof testSwitch>[0],
  options: OpenDialogOptions,
): Promise<string[]> {
  const chosen = testSwitch(switchName)?.split(',')
  if (chosen) return chosen.map(path => path.trim()).filter(Boolean)
  const { canceled, filePaths } = await dialogs.open(owner, options)
  return canceled ? [] : filePaths
}
