import type { TextToStore } from '@pages/features/documents/saves/autosave-target'
import { applyBranchSaveToCache } from '@pages/features/documents/saves/branch-save-cache'
import { whenDocumentStored } from '@pages/features/documents/saves/document-saves'
import { patchListedConcept } from '@pages/foundation/data/concepts/concepts'
import { documentKeys } from '@pages/foundation/data/documents/document-keys'
import { repeatOvertakenReads } from '@pages/foundation/data/documents/entity-records'
import { showFields, takeFieldsBack } from '@pages/foundation/data/optimistic-fields'
import type { WindowApi } from '@pages/foundation/data/window-api'
import { saveInSession } from '@pages/foundation/saves/save-session'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import {
  patchConceptBranches,
  refreshAfterConceptFields,
  refreshAfterConceptText,
} from './concept-cache'

/** Any field but the text, which is saved by itself. */
export type ConceptFields = Omit<
  Parameters<WindowApi['updateConcept']>[1],
  'description' | 'word_count'
>

/** Stores fields of a concept; they show before they are stored. */
export function useUpdateConcept() {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['updateConcept'],
    mutationFn: ({ id, ...fields }: ConceptFields & { readonly id: number }) =>
      window.api.updateConcept(id, fields),
    onMutate: ({ id, ...fields }) => showFields(client, documentKeys.concept(id), fields),
    onError: (_, __, shown) => takeFieldsBack(client, shown),
    onSuccess: (saved, update) => refreshAfterConceptFields(client, saved, update),
  })
}

/** Stores an editor's text, after all that the same editor has sent before. No mutation, as for segments. */
export function useSaveConceptText() {
  const client = useQueryClient()
  return async (id: number, { document, wordCount, session, origin }: TextToStore) => {
    const answer = await saveInSession(session, base =>
      window.api.updateConceptContent(id, document, wordCount, base, origin),
    )
    // the text comes back only where it was stored in another form
    const saved = { ...answer, description: answer.description ?? document }
    repeatOvertakenReads(client, { type: 'concept', id })
    if (saved.isPrimaryBranch) await refreshAfterConceptText(client, saved)
    else await applyBranchSaveToCache(client, { type: 'concept', id }, saved)
    return saved
  }
}

/** Locks a concept or opens it again. What was typed before is stored first. */
export function useToggleConceptReadonly() {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['toggleConceptReadonly'],
    mutationFn: async ({
      id,
      project_id,
    }: {
      readonly id: number
      readonly project_id: number
    }) => {
      await whenDocumentStored(project_id, { type: 'concept', id })
      return window.api.toggleConceptReadonly(id)
    },
    onSuccess: ({ readonly, ...concept }) => {
      patchConceptBranches(client, concept.id, { readonly })
      patchListedConcept(client, concept, { readonly })
    },
  })
}
