import { setDialogueSpeakerMark } from '@pages/editor/dialogue/dialogue-range'
import { locateDialogueLine, selectDialogueLine } from '@pages/editor/dialogue/select-dialogue-line'
import { DialogueLineList } from '@pages/features/dialogue/dialogue-line-list'
import { DialogueSpeakerPicker } from '@pages/features/dialogue/dialogue-speaker-picker'
import { DialogueNote, VoicesSkeleton } from '@pages/features/dialogue/dialogue-status'
import { useSpeakers } from '@pages/features/dialogue/use-speakers'
import { VoicesTab } from '@pages/features/dialogue/voices-tab'
import { conceptsById, useConcepts } from '@pages/foundation/data/concepts/concepts'
import { collapseSelection } from '@pages/foundation/kit/focus/caret-after-selection'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'
import { type DialogueLine, lineKey } from '@shared/dialogue/dialogue-lines'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { Editor } from '@tiptap/core'
import { useCallback, useMemo, useState } from 'react'
import { DialogueTimeline } from './dialogue-timeline'
import { type DialogueTurn, useDialogueTurns } from './use-dialogue-turns'

type Props = {
  readonly projectId: number
  readonly segmentId: number
  readonly editor: Editor | null
  readonly isReadOnly: boolean
}

/** Who speaks in the open segment, and where. Give it a key for each segment. */
export const SegmentVoicesPanel = (props: Props) => (
  <VoicesTab projectId={props.projectId} skeleton={<VoicesSkeleton timeline />}>
    <LiveVoices {...props} />
  </VoicesTab>
)

function LiveVoices({ editor, ...props }: Props) {
  const { t } = useTranslation()
  const turns = useDialogueTurns(editor, conceptsById(useConcepts(props.projectId).data))
  if (turns === 'failed')
    return <DialogueNote role="alert">{t('concept.segmentVoices.readError')}</DialogueNote>
  if (turns === 'otherMarks')
    return <DialogueNote>{t('concept.segmentVoices.otherMarks')}</DialogueNote>
  if (!turns || !editor) return <VoicesSkeleton timeline />
  if (turns.length === 0) return <DialogueNote>{t('concept.segmentVoices.empty')}</DialogueNote>
  return <Voices {...props} editor={editor} turns={turns} />
}

type VoicesProps = Props & { readonly editor: Editor; readonly turns: readonly DialogueTurn[] }

function Voices({ projectId, segmentId, editor, isReadOnly, turns }: VoicesProps) {
  const { t } = useTranslation()
  const goTo = useGoTo()
  const speakerOf = useSpeakers(projectId)
  const [selectedKey, setSelectedKey] = useState<string | null>(null)
  const lines = useMemo(() => turns.map(({ line }) => line), [turns])
  const speakers = new Set(lines.flatMap(({ speakerConceptId }) => speakerConceptId ?? [])).size

  const select = useCallback(
    (line: DialogueLine) => selectDialogueLine(editor, line) && setSelectedKey(lineKey(line)),
    [editor],
  )
  const toggle = (line: DialogueLine) => {
    if (lineKey(line) !== selectedKey) return select(line)
    setSelectedKey(null)
    collapseSelection(editor.view.dom)
    getSelection()?.removeAllRanges()
  }
  const open = useCallback(({ type, id }: DocumentOwner) => void goTo(entityPath(type, id)), [goTo])
  const renderPicker = useCallback(
    (line: DialogueLine) => (
      <DialogueSpeakerPicker
        projectId={projectId}
        segmentId={segmentId}
        onAssign={id => assignInEditor(editor, line, id)}
      />
    ),
    [projectId, segmentId, editor],
  )
  return (
    <>
      <DialogueTimeline
        turns={turns}
        speakerOf={speakerOf}
        selectedKey={selectedKey}
        onChoose={toggle}
      />
      <DialogueNote>
        {t('concept.segmentVoices.counts', { speakers, turns: turns.length })}
      </DialogueNote>
      <div className="voices-reading">
        <DialogueLineList
          showManuscriptContext
          projectId={projectId}
          lines={lines}
          onOpen={open}
          onSelectLine={select}
          renderUnassignedSpeaker={isReadOnly ? undefined : renderPicker}
        />
      </div>
    </>
  )
}

/** Into the live text, which the autosave then stores. */
function assignInEditor(editor: Editor, line: DialogueLine, speakerId: number): void {
  if (editor.isDestroyed || !editor.isEditable) throw new Error('Editor unavailable')
  const range = locateDialogueLine(editor.state.doc, line)
  if (range && setDialogueSpeakerMark(editor, speakerId, { ...line, ...range })) return
  throw new Error('Dialogue changed')
}
