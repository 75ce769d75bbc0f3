import { stat } from 'node:fs/promises'
import { basename } from 'node:path'
import { readBookNames } from '@main/backup/offered-backups'
import { databasePathIn } from './transfer-workspace'

/** One of several workspaces in the folder that the writer chose. */
export type OfferedWorkspace = {
  readonly path: string
  readonly name: string
  readonly books: readonly string[]
  /** When it was last written in. */
  readonly timestamp: number
}

export type WorkspaceOffer = { readonly workspaces: readonly OfferedWorkspace[] }

export const offerWorkspaces = async (paths: readonly string[]): Promise<WorkspaceOffer> => ({
  workspaces: await Promise.all(paths.map(describe)),
})

async function describe(path: string): Promise<OfferedWorkspace> {
  const database = databasePathIn(path)
  // what was written last may lie in the log alone
  const times = await Promise.all([database, `${database}-wal`].map(readWriteTime))
  const timestamp = Math.max(...times)
  return { path, name: basename(path), books: readBookNames(database), timestamp }
}

const readWriteTime = (file: string) =>
  stat(file).then(
    ({ mtimeMs }) => mtimeMs,
    () => 0,
  )
