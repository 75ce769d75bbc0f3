import {
  type FolderPlanning,
  patchFolderPlannings,
} from '@pages/foundation/data/folders/planning-graphs'
import { invalidateManuscriptsWithSegment } from '@pages/foundation/data/manuscript-queries'
import { markStale } from '@pages/foundation/data/mark-stale'
import { queryKeys } from '@pages/foundation/data/query-keys'
import {
  invalidateProjectAnalysisQueries,
  invalidateWritingProgressQueries,
} from '@pages/foundation/data/stale-queries'
import { toExcerpt } from '@pages/foundation/documents/excerpt'
import type { QueryClient } from '@tanstack/react-query'
import {
  isNameShownDifferently,
  patchManuscriptContent,
  patchProjectFiles,
  patchSegment,
} from './segment-cache'
import {
  isTextUpdate,
  type SavedSegment,
  type SavedText,
  type SegmentFieldUpdate,
  type SegmentUpdate,
} from './segment-update'

const PLANNING_EXCERPT_LENGTH = 420

type Saved = SavedSegment | Extract<SavedText, { readonly isPrimaryBranch: true }>

/** Brings everything that shows a segment up to date after a save to its primary branch. */
export async function refreshAfterSegmentUpdate(
  client: QueryClient,
  update: SegmentUpdate,
  saved: Saved,
  refetchFolderPlanning: boolean,
) {
  const isText = isTextUpdate(update)
  const projectId = saved.project_id
  if (isNameShownDifferently(client, saved) || 'editor_background_color' in update) {
    void markStale(client, [queryKeys.entityDisplay(projectId)])
  }
  patchSegment(client, saved, isText)
  patchProjectFiles(client, saved)
  if (refetchFolderPlanning) void markStale(client, [queryKeys.segmentGraphOfFolder()])
  else {
    const { id, name, word_count } = saved
    const excerpt = isText && { excerpt: toExcerpt(update.description, PLANNING_EXCERPT_LENGTH) }
    patchFolderPlannings(client, { id, name, word_count: word_count ?? 0, ...excerpt })
  }
  if (isText) await refreshAfterText(client, saved)
  else await refreshAfterFields(client, update, saved)
}

async function refreshAfterText(client: QueryClient, saved: Saved) {
  const { id, project_id: projectId } = saved
  await Promise.all([
    invalidateProjectAnalysisQueries(client, projectId),
    invalidateWritingProgressQueries(client, projectId),
    invalidateManuscriptsWithSegment(client, id),
    patchManuscriptContent(client, saved),
    client.invalidateQueries({ queryKey: queryKeys.projectWritingText(projectId), exact: true }),
    markStale(client, [
      queryKeys.documentHistory({ type: 'segment', id }),
      queryKeys.projectWordFrequency(projectId),
      queryKeys.dialogueSpeakerCandidates(projectId, id),
      queryKeys.globalSearch(projectId),
      queryKeys.entitySearch(projectId),
      ...folderStatsWith(client, id),
      ...(saved.linksChanged ? keysOfLinks(projectId, id) : []),
    ]),
  ])
}

const keysOfLinks = (projectId: number, segmentId: number) => [
  queryKeys.outgoingLinks(projectId, 'segment', segmentId),
  queryKeys.backlinks(projectId),
  queryKeys.mentionConnections(projectId),
  queryKeys.storyGraphMentions(projectId),
]

/** The text statistics of the folders whose plans hold the segment. */
const folderStatsWith = (client: QueryClient, segmentId: number) =>
  client
    .getQueriesData<FolderPlanning>({ queryKey: queryKeys.segmentGraphOfFolder() })
    .filter(([, planning]) => planning?.segments?.some(({ id }) => id === segmentId))
    .map(([key]) => queryKeys.folderTextStats(Number(key.at(-1))))

async function refreshAfterFields(client: QueryClient, update: SegmentFieldUpdate, saved: Saved) {
  const projectId = saved.project_id
  const changes = (...names: (keyof SegmentFieldUpdate)[]) => names.some(name => name in update)
  if (changes('deleted_at')) void invalidateProjectAnalysisQueries(client, projectId)
  else if (changes('folder_id', 'editor_background_color')) {
    void markStale(client, [
      queryKeys.segmentOverlapSuggestions(projectId),
      queryKeys.mentionConnections(projectId),
    ])
  }
  if (changes('exclude_from_word_count')) {
    void invalidateManuscriptsWithSegment(client, saved.id)
    void invalidateWritingProgressQueries(client, projectId)
  }
  if (changes('exclude_from_word_count', 'exclude_from_outline')) {
    await markStale(client, [queryKeys.segmentGraph()])
  }
}
