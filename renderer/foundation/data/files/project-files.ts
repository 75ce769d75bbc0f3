import { type QueryClient, queryOptions, useQuery } from '@tanstack/react-query'
import type { WindowApi } from '../window-api'
import { fileKeys } from './file-keys'

export type ProjectFiles = Awaited<ReturnType<WindowApi['getProjectFiles']>>
type SegmentRow = ProjectFiles['segments'][number]

type ProjectId = number | null | undefined

export const projectFilesQueryOptions = (projectId: ProjectId) =>
  queryOptions({
    queryKey: fileKeys.projectFiles(projectId ?? null),
    queryFn: () => window.api.getProjectFiles(projectId!),
    enabled: Boolean(projectId),
    // each change of files invalidates this; otherwise every tab and card would refetch the whole book
    staleTime: Number.POSITIVE_INFINITY,
  })

/** Patches the cached files with a stored change, since refetching a long book is slow. */
export function changeProjectFiles(
  client: QueryClient,
  projectId: number | null,
  change: (files: ProjectFiles) => ProjectFiles,
): void {
  const queryKey = fileKeys.projectFiles(projectId)
  const known = client.getQueryState(queryKey)
  client.setQueryData<ProjectFiles>(queryKey, files => files && change(files))
  // A running fetch may return older data, and an invalidated query must stay so.
  if (known?.isInvalidated || known?.fetchStatus === 'fetching') {
    void client.invalidateQueries({ queryKey, exact: true })
  }
}

/** The fields of a segment that the trees show. Word counts change with every save, and must not rerender them. */
const pickTreeFields = ({ word_count, updated_at, ...segment }: SegmentRow) => segment

export type SlimSegment = ReturnType<typeof pickTreeFields>

const slimSegments = new WeakMap<SegmentRow, SlimSegment>()

/** Returns the same object for the same row, so that components don't rerender. */
function slimSegmentRecord(segment: SegmentRow): SlimSegment {
  const known = slimSegments.get(segment)
  if (known) return known
  const slim = pickTreeFields(segment)
  slimSegments.set(segment, slim)
  return slim
}

const withSlimSegments = (files: ProjectFiles) => ({
  ...files,
  segments: files.segments.map(slimSegmentRecord),
})

/** All that a project's trees are built from. */
export const useProjectFiles = (projectId: ProjectId) =>
  useQuery({ ...projectFilesQueryOptions(projectId), select: withSlimSegments })

/** The same with the counts of the segments. */
export const useProjectFilesRaw = (projectId: ProjectId) =>
  useQuery(projectFilesQueryOptions(projectId))

export function useSegmentWordCount(
  projectId: ProjectId,
  segmentId: number | null | undefined,
  enabled = true,
): number | null {
  const { data } = useQuery({
    ...projectFilesQueryOptions(projectId),
    enabled: enabled && Boolean(projectId),
    select: ({ segments }) => segments.find(({ id }) => id === segmentId)?.word_count ?? null,
  })
  return enabled ? (data ?? null) : null
}
