/*
 * Supplies what useMoveToNewSegment needs to turn a selection in a concept into a segment: a plan,
 * a way to send it and the texts to show. The plan either names a problem or splits the document,
 * and its two parts then go to the main process under the names used there.
 */
import type { DocumentScreen } from '@pages/features/documents/screen/use-document-screen'
import { type SplitOutcome, takeSelection } from '@pages/features/documents/split/split-plan'
import { useMoveToNewSegment } from '@pages/features/documents/split/use-move-to-new-segment'
import type { EditorState } from '@tiptap/pm/state'

function plan(state: EditorState, name?: string): SplitOutcome {
  // Checked first, so that having nothing selected gets a message of its own.
  if (state.selection.empty) return { problem: 'concept.createSegment.noSelection' }
  const outcome = takeSelection(state, name)
  // Whatever problem takeSelection reports, the writer sees this one text.
  return 'problem' in outcome ? { problem: 'concept.createSegment.noContent' } : outcome
}

/** Moves the selected text into a new segment, and leaves a mention of that in its place. */
export function useCreateSegmentFromSelection(screen: DocumentScreen) {
  const { id: conceptId, project_id: projectId } = screen.record
  return useMoveToNewSegment(screen, {
    plan,
    // The left part becomes the concept's new description and the right part that of the segment.
    // A name that is missing or only spaces becomes "New Segment".
    send: async ({ leftDescription, rightDescription, ...request }) => {
      const { concept: source, ...result } = await window.api.createSegmentFromConceptSelection({
        ...request,
        projectId,
        conceptId,
        name: request.name?.trim() || 'New Segment',
        sourceDescription: leftDescription,
        segmentDescription: rightDescription,
      })
      // The changed concept is handed back as "source"; the rest of the answer passes through as
      // it came.
      return { source, ...result }
    },
    texts: { done: 'concept.createSegment.done', failed: 'concept.createSegment.failed' },
  })
}
