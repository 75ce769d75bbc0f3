import { existsSync, realpathSync, statSync } from 'node:fs'
import { realpath } from 'node:fs/promises'
import { isAbsolute, join, relative, resolve, sep } from 'node:path'
import { decodeImageUrl, parseBuiltInImageUrl } from '@shared/images/built-in-images'
import { getResourcesFolder } from '../utils/program-folder'

export function resolveBuiltInImagePath(fileName: string): string | null {
  if (!fileName || /[/\\]|\.\./.test(fileName)) return null
  const path = join(getResourcesFolder(), 'template-banners', 'clouds', fileName)
  return existsSync(path) ? path : null
}

/** The root itself counts as inside, and so does a name that merely begins with two dots. */
export function isInside(path: string, root: string): boolean {
  const way = relative(root, path)
  return way !== '..' && !way.startsWith(`..${sep}`) && !isAbsolute(way)
}

/** The path that a URL names in the workspace folder, links not followed; null when it leads outside. */
function resolveCandidate(url: string, workspaceFolder: string): string | null {
  const path = decodeImageUrl(url)
  if (!path || path.includes('\0') || !workspaceFolder) return null
  const root = resolve(workspaceFolder)
  const candidate = resolve(root, path)
  return isInside(candidate, root) ? candidate : null
}

/** The real file behind a stored image URL, or null. */
export async function resolveStoredImagePath(
  url: string,
  workspaceFolder: string,
): Promise<string | null> {
  const builtIn = parseBuiltInImageUrl(url)
  if (builtIn) return resolveBuiltInImagePath(builtIn)
  const candidate = resolveCandidate(url, workspaceFolder)
  if (!candidate) return null
  try {
    const [file, root] = await Promise.all([realpath(candidate), realpath(workspaceFolder)])
    return isInside(file, root) ? file : null
  } catch {
    return null
  }
}

/** The same for callers that can't wait. */
export function resolveStoredImagePathSync(url: string, workspaceFolder: string): string | null {
  const builtIn = parseBuiltInImageUrl(url)
  if (builtIn) return resolveBuiltInImagePath(builtIn)
  const candidate = resolveCandidate(url, workspaceFolder)
  if (!candidate) return null
  try {
    const file = realpathSync(candidate)
    return isInside(file, realpathSync(workspaceFolder)) ? file : null
  } catch {
    return null
  }
}

/**
 * What may be removed for a URL: a link goes itself and its target stays. Shipped scenes and folders
 * are never removed.
 */
export function resolveStoredImagePathForDeletion(
  url: string,
  workspaceFolder: string,
): string | null {
  if (parseBuiltInImageUrl(url)) return null
  const file = resolveStoredImagePathSync(url, workspaceFolder)
  return file && statSync(file).isFile() ? resolveCandidate(url, workspaceFolder) : null
}
