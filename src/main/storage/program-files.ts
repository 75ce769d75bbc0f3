import { findReleaseFolder } from '../utils/program-folder'
import { isInside } from './image-path'
import { toRealPath } from './paths'

/** An update deletes old versions, and uninstalling the whole folder, with whatever lies in them. */
export async function isInProgramFolder(
  folder: string,
  programFolder = findReleaseFolder(),
): Promise<boolean> {
  if (!programFolder) return false
  return isInside(await toRealPath(folder), await toRealPath(programFolder))
}
