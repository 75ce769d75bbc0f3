import type { DocumentScreen } from '@pages/features/documents/screen/use-document-screen'
import { planSplit } from '@pages/features/documents/split/split-plan'
import { useMoveToNewSegment } from '@pages/features/documents/split/use-move-to-new-segment'

/** Moves the text after the caret, or the selected text, into a new segment right after this one. */
export function useSplitSegment(screen: DocumentScreen) {
  const { id: segmentId, project_id: projectId } = screen.record
  return useMoveToNewSegment(screen, {
    plan: planSplit,
    send: async request => {
      const { originalSegment: source, ...result } = await window.api.splitSegment({
        ...request,
        projectId,
        segmentId,
      })
      return { source, ...result }
    },
    texts: { done: 'editor.splitSegment.done', failed: 'editor.splitSegment.failed' },
  })
}
