import { homedir } from 'node:os'
import { isAbsolute } from 'node:path'

/** The folder that the writer chose in the system's dialog, or typed where there is none. */
export function resolveTypedFolder(path: string): string {
  const folder = path.trim().replace(/^~(?=[\\/]|$)/, () => homedir())
  if (isAbsolute(folder)) return folder
  throw new Error(`“${path}” is not the whole path of a folder. Begin with “~/” or “/”.`)
}
