import { join } from 'node:path'
import { documentsFolder, type FileFilter, type Shell } from '@desktop-shell'
import { type FileContent, writeFileAtomic } from '@main/storage/atomic-write'
import { testSwitch } from '@main/utils/test-switch'

export type SaveTarget = {
  readonly title: string
  readonly fileName: string
  readonly filters: readonly FileFilter[]
}

/** Null when the writer cancels. A test's path that ends in a slash is a folder. */
export async function chooseSavePath(
  { dialogs }: Pick<Shell, 'dialogs'>,
  { title, fileName, filters }: SaveTarget,
): Promise<string | null> {
  const chosen = testSwitch('LARKSPINE_E2E_SAVE_DIALOG_PATH')
  if (chosen) return chosen.endsWith('/') ? join(chosen, fileName) : chosen
  const defaultPath = join(documentsFolder(), fileName)
  const { filePath } = await dialogs.save(null, { title, defaultPath, filters })
  return filePath || null
}

/**
 * Asks where to save, and only then makes the contents. A failure leaves an older file as it was.
 * Returns the path, or null when the writer cancels.
 */
export async function saveWithDialog(
  shell: Pick<Shell, 'dialogs'>,
  target: SaveTarget,
  makeContents: () => FileContent | Promise<FileContent>,
): Promise<string | null> {
  const path = await chooseSavePath(shell, target)
  if (path) await writeFileAtomic(path, await makeContents())
  return path
}
