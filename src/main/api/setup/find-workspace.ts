import type { Dirent } from 'node:fs'
import { readdir } from 'node:fs/promises'
import { basename, dirname, join, resolve } from 'node:path'
import { findInterruptedSwap } from '@main/storage/interrupted-swap'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'

const RESTORE_SEARCH_SKIPPED_DIRS = new Set(['backups', 'node_modules', '.git'])
const greatestDepth = 6

/** The workspaces in and below the chosen folder; only the chosen one where it is one itself. */
export async function findWorkspaces(chosenFolder: string): Promise<string[]> {
  const folder = resolve(chosenFolder)
  const found: string[] = []
  let level = [folder]
  for (let depth = 0; depth <= greatestDepth; depth += 1) {
    const below: string[] = []
    for (const path of level) {
      const entries = await readEntries(path)
      if (isDataFolder(path, entries)) found.push(dirname(path))
      else below.push(...searchedFolders(entries).map(entry => join(path, entry.name)))
    }
    const isChosen = depth <= 1 && found.length > 0
    if (isChosen) return found
    level = below
  }
  return found.length > 0 ? found : findWorkspaceBeside(folder)
}

/** Older workspaces lay beside a common data folder that had one subfolder for each of them. */
async function findWorkspaceBeside(folder: string): Promise<string[]> {
  if (basename(folder) !== appDirectoryName) return []
  for (const { name } of searchedFolders(await readEntries(folder))) {
    const workspace = join(dirname(folder), name)
    const dataFolder = join(workspace, appDirectoryName)
    if (isDataFolder(dataFolder, await readEntries(dataFolder))) return [workspace]
  }
  return []
}

/** The database may lie there under another name, if a restore was interrupted: opening puts it back. */
const isDataFolder = (folder: string, entries: readonly Dirent[]) => {
  const files = entries.filter(entry => entry.isFile()).map(({ name }) => name)
  const hasDatabase = files.includes(WORKSPACE_DB_FILE) || findInterruptedSwap(files).length > 0
  return basename(folder) === appDirectoryName && hasDatabase
}

const searchedFolders = (entries: readonly Dirent[]) =>
  entries.filter(
    entry =>
      entry.isDirectory() &&
      !entry.name.startsWith('.') &&
      !RESTORE_SEARCH_SKIPPED_DIRS.has(entry.name),
  )

/** A folder that may not be read holds nothing that could be opened. */
async function readEntries(folder: string): Promise<Dirent[]> {
  try {
    return await readdir(folder, { withFileTypes: true })
  } catch {
    return []
  }
}
