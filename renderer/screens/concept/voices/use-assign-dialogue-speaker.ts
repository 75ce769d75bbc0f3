import { whenDocumentStored } from '@pages/features/documents/saves/document-saves'
import { refreshAfterSegmentUpdate } from '@pages/features/segments/refresh-after-segment-update'
import type { SegmentUpdate } from '@pages/features/segments/segment-update'
import type { DialogueLine, DialogueSource } from '@shared/dialogue/dialogue-lines'
import { useQueryClient } from '@tanstack/react-query'

/**
 * Returns a function that sets the speaker of a line in the stored text. An editor that shows the segment saves its
 * text first, and gets the new revision afterwards, so that its next save causes no conflict.
 */
export function useAssignDialogueSpeaker(projectId: number) {
  const client = useQueryClient()
  return async (
    { segmentId, sourceContentHash }: DialogueSource,
    { blockOrdinal, startOffset, endOffset, text }: DialogueLine,
    speakerConceptId: number,
  ) => {
    const stored = await whenDocumentStored(projectId, { type: 'segment', id: segmentId })
    if (stored !== 'saved') throw new Error('The segment has text that is not saved yet')
    const saved = await window.api.assignDialogueSpeaker({
      projectId,
      segmentId,
      speakerConceptId,
      sourceContentHash,
      line: { blockOrdinal, startOffset, endOffset, text },
    })
    const update = { id: segmentId, description: saved.description } as SegmentUpdate
    await refreshAfterSegmentUpdate(client, update, saved)
  }
}
