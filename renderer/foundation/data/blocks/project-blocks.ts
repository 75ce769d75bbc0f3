/*
 * Reads, creates, changes and deletes the blocks of a project. The three writing hooks go through
 * `useBlockMutation`, which reports `blocksChanged` for the project after a success.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import type { WindowApi } from '../window-api'
import { blockKeys } from './block-keys'

export type ProjectBlock = Awaited<ReturnType<WindowApi['getProjectBlocks']>>[number]
type NewBlock = Omit<Parameters<WindowApi['createProjectBlock']>[0], 'projectId'>
type BlockChanges = Parameters<WindowApi['updateProjectBlock']>[1]

/**
 * Null means that no project is open: the query then stays idle.
 */
type ProjectId = number | null

/** The pieces of text that the writer keeps to insert them again. */
export const useProjectBlocks = (projectId: ProjectId) =>
  useQuery({
    queryKey: blockKeys.projectBlocks(projectId),
    queryFn: () => window.api.getProjectBlocks(projectId!),
    enabled: projectId !== null,
  })

export const useCreateProjectBlock = (projectId: ProjectId) =>
  useBlockMutation(projectId, 'createProjectBlock', async (block: NewBlock) => {
    // Thrown inside an async function, so it arrives as a failed mutation and not as an exception
    // in the caller. Changing and deleting need no such check, as they send only the block's own
    // id.
    if (projectId === null) throw new Error('No active project selected')
    return window.api.createProjectBlock({ ...block, projectId })
  })

export const useUpdateProjectBlock = (projectId: ProjectId) =>
  useBlockMutation(
    projectId,
    'updateProjectBlock',
    ({ id, changes }: { readonly id: number; readonly changes: BlockChanges }) =>
      window.api.updateProjectBlock(id, changes),
  )

export const useDeleteProjectBlock = (projectId: ProjectId) =>
  useBlockMutation(projectId, 'deleteProjectBlock', (id: number) =>
    window.api.deleteProjectBlock(id),
  )

function useBlockMutation<Input, Answer>(
  projectId: ProjectId,
  name: string,
  mutationFn: (input: Input) => Promise<Answer>,
) {
  const client = useQueryClient()
  // The key holds the request and the project, such as `['createProjectBlock', 7]`, so a running
  // mutation can be found by both.
  return useMutation({
    mutationKey: [name, projectId],
    mutationFn,
    onSuccess: () => refreshAfter(client, 'blocksChanged', { projectId }),
  })
}
