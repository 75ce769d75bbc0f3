/** Both separators count on every system: a path may come from another computer. */
const SEPARATORS = /[/\\]/

export const lastPathComponent = (path: string) => path.split(SEPARATORS).findLast(Boolean) ?? ''

/** Joins with the separator that the folder's own path uses. */
export function joinPath(folder: string, name: string): string {
  const separator = folder.includes('/') ? '/' : '\\'
  return folder.replace(/[/\\]+$/, '') + separator + name
}

export const withLastComponent = (path: string, name: string) =>
  path.slice(0, path.lastIndexOf(lastPathComponent(path))) + name

const normalizeWorkspaceName = (name: string) => name.normalize('NFKC').trim().replace(/\s+/g, ' ')

/** Letter case counts. */
export const isSameWorkspaceName = (one: string, other: string) =>
  normalizeWorkspaceName(one) === normalizeWorkspaceName(other)
