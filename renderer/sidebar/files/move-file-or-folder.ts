import type { ProjectFiles } from '@pages/foundation/data/project-files'
import { queryKeys } from '@pages/foundation/data/query-keys'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { markStale } from '../data/mark-stale'
import { type FolderPlanning, folderGraphQueryKey } from '../data/planning-graphs'
import { groupFileTreeItems } from './file-tree-items'
import { moveInFiles } from './move-in-files'

/** A gap between the children of a folder, or of the top level: see the shared rule of drop slots. */
export type FileTreeSlot = {
  readonly type: 'reorder-zone'
  readonly parentFolderId: number | null
  readonly index: number
}

export type FileTreeTarget =
  FileTreeSlot | { readonly type: 'folder'; readonly id: number | 'root' }

export type FileTreeMove = {
  readonly from: { readonly type: 'folder' | 'segment'; readonly id: number }
  readonly to: FileTreeTarget
  /** The folder whose plan is on screen, and shows the new order at once. */
  readonly optimisticFolderPlanningReorder?: { readonly folderId: number }
}

export function useMoveFileOrFolder() {
  const client = useQueryClient()
  const projectId = useOpenProjectId()
  return useMutation({
    mutationKey: ['moveFileOrFolder'],
    mutationFn: ({ from, to }: FileTreeMove) =>
      to.type === 'folder'
        ? window.api.moveFileTreeItem(from.type, from.id, to.id === 'root' ? null : to.id)
        : window.api.moveFileTreeItem(from.type, from.id, to.parentFolderId, to.index),
    onMutate: async ({ from, to, optimisticFolderPlanningReorder: plan }) => {
      const isShown = to.type === 'reorder-zone' && to.parentFolderId === plan?.folderId
      if (!plan || !isShown || from.type !== 'segment') return undefined
      const queryKey = folderGraphQueryKey(plan.folderId)
      await client.cancelQueries({ queryKey })
      const previous = client.getQueryData<FolderPlanning>(queryKey)
      const files = client.getQueryData<ProjectFiles>(queryKeys.projectFiles(projectId))
      const place = files ? segmentPlace(files, to, from.id) : to.index
      client.setQueryData(queryKey, reorderFolderPlanningSegments(previous, from.id, place))
      return { queryKey, previous }
    },
    onError: (error, _, plan) => {
      console.error('Could not move in the file tree:', error)
      if (plan) client.setQueryData(plan.queryKey, plan.previous)
    },
    onSuccess: moved => {
      // to read a very large tree again takes its time, and the row must not seem to fly back
      client.setQueryData<ProjectFiles>(
        queryKeys.projectFiles(projectId),
        files => files && moveInFiles(files, moved),
      )
      return markStale(client, [queryKeys.entityDisplay(), queryKeys.projectData()])
    },
    onSettled: (_, __, { to, optimisticFolderPlanningReorder: plan }) => {
      const folderId = plan?.folderId ?? (to.type === 'reorder-zone' ? to.parentFolderId : null)
      return folderId ? markStale(client, [folderGraphQueryKey(folderId)]) : undefined
    },
  })
}

/** A plan lists segments alone, while a slot of the tree counts the folders between them as well. */
function segmentPlace(files: ProjectFiles, slot: FileTreeSlot, movingId: number): number {
  const siblings = groupFileTreeItems(files).get(slot.parentFolderId) ?? []
  return siblings
    .slice(0, slot.index)
    .filter(({ itemType, id }) => itemType === 'segment' && id !== movingId).length
}

/** The plan of a folder with one segment at another place. */
export function reorderFolderPlanningSegments(
  planning: FolderPlanning | undefined,
  segmentId: number,
  index: number,
): FolderPlanning | undefined {
  const moving = planning?.segments.find(({ id }) => id === segmentId)
  if (!planning || !moving) return planning
  const others = planning.segments.filter(segment => segment !== moving)
  const place = Math.min(Math.max(index, 0), others.length)
  const segments = others
    .toSpliced(place, 0, moving)
    .map((segment, position) => ({ ...segment, position }))
  return { ...planning, segments }
}
