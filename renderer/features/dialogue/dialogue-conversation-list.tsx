/*
 * Lists conversations as foldable sections named after their segments and leads from there into
 * the text. Only the open section renders its lines. Each way into a segment runs through
 * `openSegment`, which leaves the chosen line in shared state before it navigates; mentions use
 * `open` directly. Notes tell when the data is incomplete, empty or cut short.
 */
import { nameWithHint, useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'
import type { DialogueConversation, DialogueLine } from '@shared/dialogue/dialogue-lines'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { type ReactNode, useState } from 'react'
import { DialogueLineList, OpenInSegmentButton } from './dialogue-line-list'
import { DialogueNote } from './dialogue-status'
import { usePendingDialogueLine } from './pending-dialogue-line'

type Props = {
  readonly projectId: number
  readonly data: {
    /**
     * May hold fewer than `totalCount`; the difference is told below the list.
     */
    readonly conversations: readonly DialogueConversation[]
    readonly totalCount: number
    readonly incomplete: boolean
  }
  readonly fetching: boolean
  readonly showManuscriptContext?: boolean
  /**
   * Gets the conversation along with the line, because the line list below knows only lines.
   */
  readonly renderUnassignedSpeaker?: (
    conversation: DialogueConversation,
    line: DialogueLine,
  ) => ReactNode
}

/** One conversation for each segment, of which one is unfolded. A line leads to its place in the text. */
export function DialogueConversationList({
  data,
  fetching,
  renderUnassignedSpeaker,
  ...props
}: Props) {
  const { t } = useTranslation()
  const goTo = useGoTo()
  const hintOf = useNamesakeHints()
  const [, setPendingLine] = usePendingDialogueLine()
  // The first section starts open, and null means that all are folded. An index is kept and not a
  // segment, so when the data changes the same place in the list stays open.
  const [openIndex, setOpenIndex] = useState<number | null>(0)
  const { conversations, totalCount, incomplete } = data
  // With 12 in all and 5 delivered, the note speaks of 7 more. At zero it is left out.
  const more = totalCount - conversations.length
  const open = ({ type, id }: DocumentOwner) => void goTo(entityPath(type, id))
  const openSegment = (segmentId: number, line?: DialogueLine) => {
    // Set before navigating, so that the line is known by the time the segment opens. The button
    // of a whole segment passes no line, and null then clears one left from an earlier click.
    setPendingLine(line ? { segmentId, line } : null)
    open({ type: 'segment', id: segmentId })
  }
  return (
    <div aria-busy={fetching} className="grid grid-cols-1 gap-1">
      {incomplete && (
        <DialogueNote role="status">{t('relationships.graph.dialogueIncomplete')}</DialogueNote>
      )}
      {conversations.length === 0 && (
        <DialogueNote>{t('relationships.graph.noConversations')}</DialogueNote>
      )}
      {conversations.map((conversation, index) => {
        // The segment id serves as the key below, so a segment may occur only once in the list.
        const { segmentId, lines } = conversation
        // Segments can share a name, so the hint is added to tell them apart. The same text names
        // the fold button and the button that opens the segment.
        const name = nameWithHint(conversation.segmentName, hintOf('segment', segmentId))
        const isOpen = index === openIndex
        // The line list always gets a function for unassigned speakers. If the caller gave none it
        // returns undefined, and the line falls back to the speaker's label.
        return (
          <section
            key={segmentId}
            aria-label={t('relationships.graph.conversationNumber', { count: index + 1 })}
          >
            <div className="flex items-center gap-1">
              <button
                type="button"
                className="dialogue-summary"
                title={name}
                aria-expanded={isOpen}
                onClick={() => setOpenIndex(isOpen ? null : index)}
              >
                <Glyph name="chevronRight" size={12} />
                <span className="truncate">{name}</span>
              </button>
              <OpenInSegmentButton label={name} onClick={() => openSegment(segmentId)} />
            </div>
            {isOpen && (
              <DialogueLineList
                {...props}
                lines={lines}
                onOpen={open}
                onSelectLine={line => openSegment(segmentId, line)}
                renderUnassignedSpeaker={line => renderUnassignedSpeaker?.(conversation, line)}
              />
            )}
          </section>
        )
      })}
      {more > 0 && (
        <DialogueNote>{t('relationships.graph.moreConversations', { count: more })}</DialogueNote>
      )}
    </div>
  )
}
