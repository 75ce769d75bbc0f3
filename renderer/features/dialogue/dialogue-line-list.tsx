/*
 * Draws lines of dialogue as chat bubbles, with the narration around them if
 * `showManuscriptContext` is set. The list looks up speakers once and hands the lookup to each
 * line together with the id of the speaker before. `LineWithContext` trims the narration and
 * places it around `DialogueLineItem`, which draws the avatar, the name and the words. A bubble
 * leads to its line through `onSelectLine`, while a mention inside it goes through `onOpen`.
 */
import ArrowUpRight01Icon from '@hugeicons/core-free-icons/ArrowUpRight01Icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { trimDialogueContext } from '@shared/dialogue/dialogue-context'
import { type DialogueLine, lineKey } from '@shared/dialogue/dialogue-lines'
import { cutStoredBlock } from '@shared/dialogue/stored-inline'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { type CSSProperties, memo, type ReactNode } from 'react'
import { BlockNumber, DialogueContextBlock } from './dialogue-context-block'
import { SpeakerAvatar } from './speaker-avatar'
import { StoredBlockText } from './stored-block-text'
import { type SpeakerLook, type SpeakerOf, useSpeakers } from './use-speakers'

type SharedProps = {
  readonly projectId: number
  readonly showManuscriptContext?: boolean
  readonly onOpen: (entity: DocumentOwner) => void
  readonly onSelectLine: (line: DialogueLine) => void
  /** Shown in place of the name of a line without a speaker. */
  readonly renderUnassignedSpeaker?: (line: DialogueLine) => ReactNode
}

/** Lines of dialogue as a chat. A line that is the same object as before is not drawn again. */
export function DialogueLineList({
  lines,
  ...props
}: SharedProps & { readonly lines: readonly DialogueLine[] }) {
  const speakerOf = useSpeakers(props.projectId)
  // `|| undefined` removes the attribute when context is shown, where `false` would be written out
  // as text. For the first line `lines[-1]` is undefined, which is how the line learns that
  // nothing comes before it.
  return (
    <ol className="dialogue-lines" data-bounded={!props.showManuscriptContext || undefined}>
      {lines.map((line, index) => (
        <LineWithContext
          key={lineKey(line)}
          {...props}
          line={line}
          speakerOf={speakerOf}
          previousSpeakerId={lines[index - 1]?.speakerConceptId}
        />
      ))}
    </ol>
  )
}

type LineProps = SharedProps & {
  readonly line: DialogueLine
  readonly speakerOf: SpeakerOf
  /** Undefined for the first line. */
  readonly previousSpeakerId: number | null | undefined
}

/**
 * Takes the id of the previous speaker and not the previous line. `memo` compares props by
 * identity, so a change to the line before redraws this one only if its speaker changed.
 */
const LineWithContext = memo(function LineWithContext({
  speakerOf,
  previousSpeakerId,
  ...props
}: LineProps) {
  const { projectId, line, showManuscriptContext, onOpen } = props
  const speaker = speakerOf(line.speakerConceptId)
  // Without manuscript context both lists are empty, and the context blocks then draw nothing.
  const { contextBefore = [], contextAfter = [] } = showManuscriptContext ? line : {}
  const previousName = speakerOf(previousSpeakerId ?? null).name
  // Undefined means that there is no line before, null that the line before has no speaker. The
  // name lookup above treats both as null, so the difference has to be read from the id itself.
  const isFirst = previousSpeakerId === undefined
  // The narration before a line stands between two speakers, so both names go into the trimming.
  // The narration after it is trimmed with this speaker's name alone.
  const before = trimDialogueContext(contextBefore, previousName, speaker.name, !isFirst)
  const after = trimDialogueContext(contextAfter, speaker.name, undefined, true, false)
  return (
    <li>
      <DialogueContextBlock projectId={projectId} blocks={before} onOpen={onOpen} />
      <DialogueLineItem {...props} speaker={speaker} />
      <DialogueContextBlock projectId={projectId} blocks={after} onOpen={onOpen} />
    </li>
  )
})

type ItemProps = SharedProps & { readonly line: DialogueLine; readonly speaker: SpeakerLook }

function DialogueLineItem({ projectId, line, speaker, onOpen, onSelectLine, ...props }: ItemProps) {
  const { t } = useTranslation()
  const isUnassigned = line.speakerConceptId === null
  // The source block can hold more than the spoken words, so the bubble shows just the part that
  // the line's offsets mark.
  const words = cutStoredBlock(line.sourceBlock, line.startOffset, line.endOffset)
  // The cast is needed because `CSSProperties` doesn't know custom properties. In the click
  // handler `closest('a')` finds the link of a mention, and `??` then skips the selection, so one
  // click doesn't lead to two places.
  return (
    <div className="flex gap-2" style={{ '--speaker': speaker.color } as CSSProperties}>
      {props.showManuscriptContext && <BlockNumber ordinal={line.blockOrdinal} />}
      <SpeakerAvatar speaker={speaker} />
      <div className="min-w-0 flex-1">
        <div className="flex h-6 items-center justify-between gap-1 text-xs font-medium">
          {(isUnassigned && props.renderUnassignedSpeaker?.(line)) || (
            <span className="truncate">{speaker.label}</span>
          )}
          <OpenInSegmentButton onClick={() => onSelectLine(line)} />
        </div>
        {/* biome-ignore lint/a11y/useSemanticElements: a link element may not hold the links of mentions */}
        <div
          role="link"
          tabIndex={0}
          aria-description={t('relationships.graph.openInSegment')}
          className="dialogue-bubble"
          data-unassigned={isUnassigned || undefined}
          onClick={({ target }) => (target as Element).closest('a') ?? onSelectLine(line)}
          onKeyDown={event => {
            // A key pressed on a mention bubbles up to here, and its target is then the link and
            // not the bubble. It is left alone so that the link can act on it.
            if (event.target !== event.currentTarget || !['Enter', ' '].includes(event.key)) return
            // Keeps the space bar from scrolling the page, as a `div` with a link role has no key
            // handling of its own.
            event.preventDefault()
            onSelectLine(line)
          }}
        >
          <StoredBlockText projectId={projectId} block={words} onOpen={onOpen} />
        </div>
      </div>
    </div>
  )
}

/**
 * The tooltip always tells what the button does. A list with several such buttons passes `label`,
 * so that a screen reader hears which segment each one opens.
 */
export function OpenInSegmentButton({
  label,
  onClick,
}: {
  readonly label?: string
  readonly onClick: () => void
}) {
  const { t } = useTranslation()
  const title = t('relationships.graph.openInSegment')
  return (
    <Button
      variant="ghost"
      size="iconXs"
      className="text-muted-foreground"
      title={title}
      aria-label={label ?? title}
      onClick={onClick}
    >
      <LineIcon icon={ArrowUpRight01Icon} size={14} />
    </Button>
  )
}
