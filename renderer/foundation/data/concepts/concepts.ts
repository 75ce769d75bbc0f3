import {
  type QueryClient,
  queryOptions,
  useMutation,
  useQuery,
  useQueryClient,
} from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import type { Id } from '../keys-under'
import type { WindowApi } from '../window-api'
import { conceptKeys } from './concept-keys'

export type ConceptRow = Awaited<ReturnType<WindowApi['getConceptsByProject']>>[number]
export type ListedConcept = ConceptRow['concepts']

/**
 * Changes patch or invalidate the list, so it isn't refetched for each component: that would be slow in a large
 * world.
 */
const FRESH_FOR_MS = 5 * 60_000

export const conceptsQueryOptions = (projectId: Id) =>
  queryOptions({
    queryKey: conceptKeys.concepts(projectId),
    queryFn: () => window.api.getConceptsByProject(projectId!),
    enabled: Boolean(projectId),
    staleTime: FRESH_FOR_MS,
  })

/** All live concepts of a project, each with its type, picture and tags. */
export const useConcepts = (projectId: Id, enabled = true) =>
  useQuery({ ...conceptsQueryOptions(projectId), enabled: enabled && Boolean(projectId) })

const indexes = new WeakMap<readonly ConceptRow[], ReadonlyMap<number, ConceptRow>>()
const NO_ROWS: readonly ConceptRow[] = []

/** The rows by concept id. Built once for each version of the list, whoever asks. */
export function conceptsById(rows: readonly ConceptRow[] = NO_ROWS) {
  const index = indexes.get(rows) ?? new Map(rows.map(row => [row.concepts.id, row]))
  indexes.set(rows, index)
  return index
}

/** Changes one concept in the cached list. A running fetch may return older data, so it is restarted. */
export function patchListedConcept(
  client: QueryClient,
  { id, project_id }: Pick<ListedConcept, 'id' | 'project_id'>,
  fields: Partial<ListedConcept>,
) {
  const queryKey = conceptKeys.concepts(project_id)
  const isOutdated = client.getQueryState(queryKey)?.isInvalidated
  client.setQueryData<readonly ConceptRow[]>(queryKey, rows =>
    rows?.map(row =>
      row.concepts.id === id ? { ...row, concepts: { ...row.concepts, ...fields } } : row,
    ),
  )
  if (isOutdated || client.isFetching({ queryKey })) {
    void refreshAfter(client, 'conceptListOutdated', { projectId: project_id })
  }
}

type NewConcept = { readonly typeId?: Id; readonly name?: string }

/** Makes a concept and stays on the page. `useCreateAndOpenConcept` also opens it. */
export function useCreateConcept(projectId: Id) {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['createConcept'],
    mutationFn: async ({ typeId, name }: NewConcept) => {
      if (!projectId) throw new Error('No active project selected')
      return window.api.createConcept(projectId, typeId, name)
    },
    onSuccess: made => refreshAfter(client, 'conceptCreated', { projectId: made.project_id }),
  })
}
