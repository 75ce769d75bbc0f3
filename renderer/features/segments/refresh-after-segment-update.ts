/*
 * Carries a saved segment into the query cache: first the patches from the response, then the
 * refresh for the kind of save. Only a text save also patches the cached manuscripts.
 */
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { patchPlans } from '@pages/foundation/data/folders/planning-graphs'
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

type Saved = SavedSegment | Extract<SavedText, { readonly isPrimaryBranch: true }>

/** Brings everything that shows a segment up to date after a save to its primary branch. */
export async function refreshAfterSegmentUpdate(
  client: QueryClient,
  update: SegmentUpdate,
  saved: Saved,
) {
  const { id, project_id: projectId, name, word_count, planning_excerpt } = saved
  const isText = isTextUpdate(update)
  // Must come before `patchSegment`, which writes the new name into the record that is compared
  // here.
  const isRenamed = isNameShownDifferently(client, saved)
  patchSegment(client, saved, isText)
  patchProjectFiles(client, saved, isText)
  // With a null excerpt this is false, and spreading false adds no `excerpt` field to the patch.
  const excerpt = planning_excerpt !== null && { excerpt: planning_excerpt }
  patchPlans(client, { id, name, word_count: word_count ?? 0, ...excerpt })
  if (!isText) return refreshAfter(client, 'segmentUpdated', { projectId, id, update })
  await patchManuscriptContent(client, saved)
  const { linksChanged, notesMoved } = saved
  const changes = { linksChanged, notesMoved, isRenamed }
  await refreshAfter(client, 'segmentTextSaved', { projectId, id, ...changes })
}
