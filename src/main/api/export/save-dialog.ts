import { existsSync } from 'node:fs'
import { extname, join } from 'node:path'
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
  target: SaveTarget,
): Promise<string | null> {
  const chosen = testSwitch('LARKSPINE_E2E_SAVE_DIALOG_PATH')
  if (chosen) return chosen.endsWith('/') ? join(chosen, target.fileName) : chosen
  return askForPath(dialogs, target, join(documentsFolder(), target.fileName))
}

/** What follows the last dot may belong to the name, as in "Ebb.v2" and "Part 1. The sea". */
const hasExtension = (path: string, filters: readonly FileFilter[]) =>
  ['txt', ...filters.flatMap(({ extensions }) => extensions)].some(extension =>
    path.toLowerCase().endsWith(`.${extension.toLowerCase()}`),
  )

/** Not every system's dialog completes a name like "My book", and no program would open the file. */
async function askForPath(
  dialogs: Shell['dialogs'],
  { fileName, ...options }: SaveTarget,
  defaultPath: string,
): Promise<string | null> {
  const { filePath } = await dialogs.save(null, { ...options, defaultPath })
  if (!filePath) return null
  const path = hasExtension(filePath, options.filters) ? filePath : filePath + extname(fileName)
  // the dialog asks before it replaces a file, but it only knew the name as it was typed
  const isUnasked = path !== filePath && existsSync(path)
  return isUnasked ? askForPath(dialogs, { fileName, ...options }, path) : path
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
