import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { patchPlans } from '@pages/foundation/data/folders/planning-graphs'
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
  type SegmentUpdate,
} from './segment-update'

const PLANNING_EXCERPT_LENGTH = 420

type Saved = SavedSegment | Extract<SavedText, { readonly isPrimaryBranch: true }>

/** Brings everything that shows a segment up to date after a save to its primary branch. */
export async function refreshAfterSegmentUpdate(
  client: QueryClient,
  update: SegmentUpdate,
  saved: Saved,
) {
  const { id, project_id: projectId, name, word_count } = saved
  const isText = isTextUpdate(update)
  const isRenamed = isNameShownDifferently(client, saved)
  patchSegment(client, saved, isText)
  patchProjectFiles(client, saved, isText)
  const excerpt = isText && { excerpt: toExcerpt(update.description, PLANNING_EXCERPT_LENGTH) }
  patchPlans(client, { id, name, word_count: word_count ?? 0, ...excerpt })
  if (!isText) return refreshAfter(client, 'segmentUpdated', { projectId, id, update })
  await patchManuscriptContent(client, saved)
  const { linksChanged } = saved
  await refreshAfter(client, 'segmentTextSaved', { projectId, id, linksChanged, isRenamed })
}
