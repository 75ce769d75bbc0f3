/*
 * Sets, removes and repositions the images of a concept. All three hooks go through
 * `useImageMutation`, which binds them to one concept and refreshes the same queries after each
 * successful write.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import type { ConceptRecord } from '../documents/entity-records'

type Concept = Pick<ConceptRecord, 'id' | 'project_id'>

function useImageMutation<Change>(
  { id, project_id: projectId }: Concept,
  mutationFn: (change: Change) => Promise<unknown>,
) {
  const client = useQueryClient()
  return useMutation({
    mutationFn,
    // The result is returned, so if it is a promise, the mutation stays pending until it settles.
    onSuccess: () => refreshAfter(client, 'conceptImagesChanged', { projectId, id }),
  })
}

export const useSetConceptImages = (concept: Concept) =>
  useImageMutation(concept, (imageIds: readonly number[]) =>
    window.api.setConceptImages(concept.id, imageIds),
  )

export const useRemoveConceptImage = (concept: Concept) =>
  useImageMutation(concept, (imageId: number) => window.api.removeConceptImage(concept.id, imageId))

/**
 * `x` and `y` are strings and are passed on as they are, without parsing or a range check.
 */
type Framing = { readonly imageId: number; readonly x: string; readonly y: string }

export const useUpdateConceptImagePosition = (concept: Concept) =>
  useImageMutation(concept, ({ imageId, x, y }: Framing) =>
    window.api.updateConceptImagePosition(concept.id, imageId, x, y),
  )
