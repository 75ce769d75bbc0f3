import { groupPairs } from '../utils/group-pairs'

type Branch = { readonly id: number; readonly parent_folder_id: number | null }

/**
 * The ids of the start folders and of every folder below them, nearest first. Each is taken once, so
 * parent links that form a loop come to an end.
 */
export function collectSubtreeIds(
  folders: readonly Branch[],
  startIds: Iterable<number>,
): ReadonlySet<number> {
  const childIds = groupPairs(folders.map(({ id, parent_folder_id }) => [parent_folder_id, id]))
  const found = new Set(startIds)
  // A set can grow while it is walked: what is added comes up later.
  for (const id of found) {
    for (const childId of childIds.get(id) ?? []) found.add(childId)
  }
  return found
}

type OutlineFolder = Branch & { readonly exclude_from_outline: number | null }

/** Folders that the writer keeps out of the outline, with all that lies in them. */
export function findFoldersOutsideOutline(folders: readonly OutlineFolder[]): ReadonlySet<number> {
  const excluded = folders.filter(folder => folder.exclude_from_outline === 1)
  return collectSubtreeIds(
    folders,
    excluded.map(({ id }) => id),
  )
}
