import { setConversationFocus } from '@pages/editor/dialogue/dialogue-highlight'
import { selectDialogueLine } from '@pages/editor/dialogue/select-dialogue-line'
import { useIsDrawn } from '@pages/editor/host/use-is-drawn'
import { usePendingDialogueLine } from '@pages/features/dialogue/pending-dialogue-line'
import type { DocumentScreen } from '@pages/features/documents/screen/use-document-screen'
import { useProjectService } from '@pages/foundation/data/dialogue/project-services'
import { usePane } from '@pages/workspace/pane'
import type { Editor } from '@tiptap/core'
import { useEffect } from 'react'
import { DialogueSpeakerMenu } from './dialogue-speaker-menu'

type Props = { readonly screen: DocumentScreen; readonly editor: Editor }

/**
 * The dialogue features of a segment's editor: speakers, conversation focus, and jumps to a line from other screens.
 */
export function SegmentDialogue({ screen, editor }: Props) {
  const { id, project_id: projectId } = screen.record
  const { isActive } = usePane()
  const isDrawn = useIsDrawn()
  const { isEnabled } = useProjectService(projectId, 'dialogue-intelligence')
  const isFocused = isEnabled && screen.preferences.segmentConversationFocus
  useEffect(() => setConversationFocus(editor, isFocused), [editor, isFocused])
  usePendingDialogueJump({ screen, editor }, isActive && isDrawn)
  if (!isDrawn || !isActive || screen.isReadOnly) return null
  return (
    <DialogueSpeakerMenu
      editor={editor}
      projectId={projectId}
      segmentId={id}
      suggestionsEnabled={isEnabled}
    />
  )
}

function usePendingDialogueJump({ screen: { handle, record }, editor }: Props, isReady: boolean) {
  const [pending, setPending] = usePendingDialogueLine()
  useEffect(() => {
    if (!isReady || pending?.segmentId !== record.id || handle.current?.getEditor() !== editor)
      return
    setPending(null)
    selectDialogueLine(editor, pending.line)
  }, [isReady, pending, setPending, record.id, handle, editor])
}
