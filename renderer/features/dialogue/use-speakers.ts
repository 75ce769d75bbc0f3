import { conceptsById, useConcepts } from '@pages/foundation/data/concepts/concepts'
import { useTranslation } from '@pages/foundation/texts/translate'
import { resolveConceptColor } from '@shared/colors/hex-color'
import { useCallback } from 'react'

export type SpeakerLook = {
  /** Undefined for a line without a speaker, and for a concept that is gone. */
  readonly name?: string
  /** The name, or what stands in for it. */
  readonly label: string
  readonly color?: string | null
  readonly imageUrl?: string | null
  readonly imagePositionX?: string | number | null
  readonly imagePositionY?: string | number | null
}

export type SpeakerOf = (conceptId: number | null) => SpeakerLook

/** Returns a function that gives the name, colour and picture of a speaker. */
export function useSpeakers(projectId: number): SpeakerOf {
  const { t } = useTranslation()
  const rows = conceptsById(useConcepts(projectId).data)
  return useCallback(
    id => {
      const row = id === null ? undefined : rows.get(id)
      if (!row) {
        return { label: t(`relationships.graph.${id === null ? 'unassigned' : 'unknown'}Speaker`) }
      }
      const { concepts: concept, concept_types: type, concept_image: image } = row
      return {
        name: concept.name,
        label: concept.name,
        color: resolveConceptColor(concept.color, type?.color)?.slice(0, 7),
        imageUrl: image && (image.thumbnail_url || image.url),
        imagePositionX: row.concept_image_position_x,
        imagePositionY: row.concept_image_position_y,
      }
    },
    [rows, t],
  )
}
