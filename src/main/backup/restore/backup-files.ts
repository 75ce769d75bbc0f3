import { lstat } from 'node:fs/promises'
import { join } from 'node:path'
import { walkFileSizes } from '../../storage/file-sizes'
import { hashFile, type MediaContent, takeMedia } from '../../storage/media-files'
import { pathExists } from '../../storage/paths'
import { isListedMediaPath, resolveMediaPath } from '../../storage/workspace-paths'

/*
 * A backup may come from somebody else. Its links could lead anywhere, and its paths could name any file
 * of this computer: nothing but whole pictures and songs leaves it, and only for the workspace's folder.
 */

export type BackupFile = MediaContent & {
  /** Below the data folder. */
  readonly path: string
  readonly source: string
}

/** The pictures and songs that lie in a folder of a backup under their own names. */
export async function* filesInBackup(folder: string): AsyncGenerator<BackupFile> {
  if (!(await pathExists(folder)) || !(await lstat(folder)).isDirectory()) return
  for await (const { path, bytes } of walkFileSizes(folder, isListedMediaPath)) {
    const source = join(folder, path)
    yield { path, source, size: bytes, sha256: await hashFile(source) }
  }
}

/** Returns false, and changes nothing, when the file is gone or damaged. */
export const copyFromBackup = (file: BackupFile, dataFolder: string): Promise<boolean> =>
  takeMedia(file.source, resolveMediaPath(dataFolder, file.path), file)
