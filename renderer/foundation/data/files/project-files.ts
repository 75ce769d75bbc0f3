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

/** Shows a stored change in the files that are known, without reading a long book again. */
export function changeProjectFiles(
  client: QueryClient,
  projectId: number | null,
  change: (files: ProjectFiles) => ProjectFiles,
): void {
  const queryKey = fileKeys.projectFiles(projectId)
  const known = client.getQueryState(queryKey)
  client.setQueryData<ProjectFiles>(queryKey, files => files && change(files))
  // A reading under way may be older than the change, and one that is due must stay due.
  if (known?.isInvalidated || known?.fetchStatus === 'fetching') {
    void client.invalidateQueries({ queryKey, exact: true })
  }
}

/** What the trees show of a segment. Counts change with every save, and no tree is drawn again for them. */
const pickTreeFields = ({ word_count, updated_at, ...segment }: SegmentRow) => segment

export type SlimSegment = ReturnType<typeof pickTreeFields>

const slimSegments = new WeakMap<SegmentRow, SlimSegment>()

/** The same record for the same row, so that what shows it sees that nothing has changed. */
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
