/*
 * Carries the answer of a saved concept into the query cache, then lets refreshAfter deal with
 * what a patch cannot cover. A text save touches one cached record, whereas a save of other fields
 * touches the records of all cached branches. Both also patch the listed concept.
 */
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { patchListedConcept } from '@pages/foundation/data/concepts/concepts'
import { documentKeys } from '@pages/foundation/data/documents/document-keys'
import type { ConceptRecord } from '@pages/foundation/data/documents/entity-records'
import { patchRelatedConcepts } from '@pages/foundation/data/folders/planning-graphs'
import { pickFields } from '@pages/foundation/data/optimistic-fields'
import type { WindowApi } from '@pages/foundation/data/window-api'
import type { QueryClient } from '@tanstack/react-query'

export type SavedConcept = Awaited<ReturnType<WindowApi['updateConcept']>>

const LIST_FIELDS = ['name', 'icon', 'color', 'word_count', 'exclude_from_word_count', 'updated_at']
const TEXT_FIELDS = ['description', 'content_hash', 'word_count', 'branchId', 'headId']

/** Brings everything that shows a concept up to date after its primary text was saved. */
export function refreshAfterConceptText(client: QueryClient, saved: SavedConcept) {
  const { id, project_id: projectId, linksChanged, notesMoved, planning_excerpt: excerpt } = saved
  const key = documentKeys.concept(id)
  // Must be read before the cache is patched, since afterwards both names are equal. Without a
  // cached record the concept counts as renamed.
  const isRenamed = client.getQueryData<ConceptRecord>(key)?.name !== saved.name
  const fields = pickFields(saved, [...TEXT_FIELDS, 'name', 'updated_at'])
  client.setQueryData<ConceptRecord>(key, concept => concept && { ...concept, ...fields })
  patchListedConcept(client, saved, pickFields(saved, LIST_FIELDS))
  // An empty excerpt is still passed on, so that a cleared text also clears what related concepts
  // show.
  if (typeof excerpt === 'string') patchRelatedConcepts(client, { id, excerpt })
  const changes = { linksChanged, notesMoved, isRenamed }
  return refreshAfter(client, 'conceptTextSaved', { projectId, id, ...changes })
}

/** The same after other fields were saved. All branches share those, and each keeps its own text. */
export function refreshAfterConceptFields(
  client: QueryClient,
  saved: SavedConcept,
  update: object,
) {
  const { id, project_id: projectId } = saved
  // Whatever is not named here goes to all branches, so a new field that differs between branches
  // has to be added to this list.
  const own = [...TEXT_FIELDS, 'isPrimaryBranch', 'linksChanged', 'notesMoved']
  const shared = pickFields(
    saved,
    Object.keys(saved).filter(name => !own.includes(name)),
  )
  patchConceptBranches(client, id, shared)
  patchListedConcept(client, saved, pickFields(saved, LIST_FIELDS))
  return refreshAfter(client, 'conceptUpdated', { projectId, id, update })
}

/**
 * The key matches as a prefix and so reaches each cached branch, unlike setQueryData, which takes
 * one exact key. Entries without data stay empty.
 */
export function patchConceptBranches(client: QueryClient, id: number, fields: object) {
  client.setQueriesData<ConceptRecord>(
    { queryKey: documentKeys.concept(id) },
    concept => concept && { ...concept, ...fields },
  )
}
