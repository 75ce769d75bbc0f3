import { isNotFoundError } from '@shared/utils/not-found'
import {
  type QueryClient,
  queryOptions,
  useMutation,
  useQuery,
  useQueryClient,
} from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import type { WindowApi } from '../window-api'
import { projectKeys } from './project-keys'

export type ProjectChanges = Parameters<WindowApi['updateProject']>[0]

/** One project with its pictures; nothing is asked for while no project is open. */
export const useProjects = (projectId: number | null | undefined) =>
  useQuery(projectQueryOptions(projectId ?? null))

export const projectQueryOptions = (projectId: number | null) =>
  queryOptions({
    queryKey: projectKeys.project(projectId),
    queryFn: () => {
      if (!projectId) throw new Error('Cannot fetch project without an id')
      return window.api.getProjectById(projectId)
    },
    enabled: Boolean(projectId),
    retry: (failures, error) => failures < 3 && !isNotFoundError(error),
    // the header next to the error message would refetch on mount, which unmounts both
    retryOnMount: false,
  })

/** What the library shows of a project: these changes are seen at once. */
const FIELDS_ON_SHELVES = [
  'name',
  'color',
  'spine_text_color',
  'spine_text_flipped',
  'spine_width',
  'spine_height',
  'spine_lean_degrees',
  'book_mark',
  'cover_frame',
  'cover_line',
  'cover_mark',
  'shelf_face',
] as const

async function showOnShelves(client: QueryClient, changes: ProjectChanges) {
  const shown = Object.fromEntries(
    FIELDS_ON_SHELVES.filter(field => Object.hasOwn(changes, field)).map(field => [
      field,
      changes[field],
    ]),
  )
  if (Object.keys(shown).length === 0) return
  for (const queryKey of [projectKeys.projects(), projectKeys.archivedProjects()]) {
    // a running refetch would bring back the values from before the change
    await client.cancelQueries({ queryKey, exact: true })
    client.setQueryData<readonly { readonly id: number }[]>(queryKey, projects =>
      projects?.map(project => (project.id === changes.id ? { ...project, ...shown } : project)),
    )
  }
}

export function useUpdateProject() {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['updateProject'],
    mutationFn: (changes: ProjectChanges) => window.api.updateProject(changes),
    onMutate: changes => showOnShelves(client, changes),
    onSuccess: ({ projects: { id } }, update) =>
      refreshAfter(client, 'projectUpdated', { projectId: id, update }),
    onError: error => console.error('Project update error:', error),
    // also reverts the optimistic update of a failed change
    onSettled: () => refreshAfter(client, 'libraryBooksChanged'),
  })
}
