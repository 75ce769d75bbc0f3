import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { documentKeys } from '@pages/foundation/data/documents/document-keys'
import { fileKeys } from '@pages/foundation/data/files/file-keys'
import { changeProjectFiles, type ProjectFiles } from '@pages/foundation/data/files/project-files'
import { folderKeys } from '@pages/foundation/data/folders/folder-keys'
import type { FolderPlanning } from '@pages/foundation/data/folders/planning-graphs'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { clamp } from '@shared/utils/clamp'
import { type QueryClient, useMutation, useQueryClient } from '@tanstack/react-query'
import { type MovedItem, moveInFiles, siblingsIn } from './move-in-files'

/** A gap between the children of a folder, or of the top level: see the shared rule of drop slots. */
export type FileTreeSlot = {
  readonly type: 'reorder-zone'
  readonly parentFolderId: number | null
  readonly index: number
}

export type FileTreeTarget = FileTreeSlot | { readonly type: 'folder'; readonly id: number }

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
        ? window.api.moveFileTreeItem(from.type, from.id, to.id)
        : window.api.moveFileTreeItem(from.type, from.id, to.parentFolderId, to.index),
    onMutate: async ({ from, to, optimisticFolderPlanningReorder: plan }) => {
      const isShown = to.type === 'reorder-zone' && to.parentFolderId === plan?.folderId
      if (!plan || !isShown || from.type !== 'segment') return undefined
      const queryKey = folderKeys.segmentGraphOfFolder(plan.folderId)
      await client.cancelQueries({ queryKey })
      const previous = client.getQueryData<FolderPlanning>(queryKey)
      const files = client.getQueryData<ProjectFiles>(fileKeys.projectFiles(projectId))
      const place = files ? segmentPlace(files, to, from.id) : to.index
      client.setQueryData(queryKey, reorderFolderPlanningSegments(previous, from.id, place))
      return { queryKey, previous }
    },
    onError: (error, _, plan) => {
      reportFailure(error)
      if (plan) client.setQueryData(plan.queryKey, plan.previous)
      return refreshAfter(client, 'treeMoveFailed')
    },
    onSuccess: moved => {
      // the response has everything that changed; refetching a long book would block the page
      changeProjectFiles(client, projectId, files => moveInFiles(files, moved))
      if (moved.itemType === 'segment') showFolderOfSegment(client, projectId, moved)
      return refreshAfter(client, 'treeItemMoved', { projectId })
    },
  })
}

/** A segment's page shows the way to it, and its card the colour of its folder. */
function showFolderOfSegment(client: QueryClient, projectId: number | null, moved: MovedItem) {
  const files = client.getQueryData<ProjectFiles>(fileKeys.projectFiles(projectId))
  const folder_id = moved.parentFolderId
  const folderColor = files?.folders.find(({ id }) => id === folder_id)?.color ?? null
  client.setQueriesData<object>({ queryKey: documentKeys.segment(moved.id) }, segment =>
    segment && 'folder_id' in segment ? { ...segment, folder_id, folderColor } : undefined,
  )
}

/** The index among the segments of a folder's plan. A slot in the tree also counts the folders between them. */
function segmentPlace(files: ProjectFiles, slot: FileTreeSlot, movingId: number): number {
  return siblingsIn(files, slot.parentFolderId)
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
  const place = clamp(index, 0, others.length)
  const segments = others
    .toSpliced(place, 0, moving)
    .map((segment, position) => ({ ...segment, position }))
  return { ...planning, segments }
}
