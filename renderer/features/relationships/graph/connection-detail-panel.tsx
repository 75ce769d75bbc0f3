/*
 * Shows a selected graph node as a section below the drawing: its link, how it relates to the
 * centre, the mention evidence behind that, and the actions on offer. The branches follow two
 * facts about the node, whether it sits on the mention orbit and whether its mention carries a
 * dialogue. Relationship nodes get their relationship labels, threads get a summary sentence, and
 * a dialogue adds its counts and conversations. The one piece of state is whether the evidence
 * list is unfolded; connecting, hiding and closing are handed to the caller through callbacks.
 */
import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import type { DialogueInteractionSummary } from '@pages/foundation/data/dialogue/dialogue-analysis'
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { NameHint } from '@pages/foundation/kit/name-hint'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'
import { type KeyboardEvent, useState } from 'react'
import { ConversationEvidence } from '../../dialogue/conversation-evidence'
import { EntityIcon, type EntityLook, EntityName } from '../entity-look'
import { type Graph, type GraphMention, type GraphNode, relationshipsOf } from './build-graph'

type Props = {
  readonly graph: Graph
  readonly node: GraphNode
  /**
   * Conversation evidence needs this id, a centre and a dialogue; when one of them is missing,
   * that part is left out and the rest still renders.
   */
  readonly projectId?: number
  readonly center: EntityLook | null
  readonly surface: string
  /**
   * Without this callback a thread has no connect button, but its menu for hiding the thread
   * remains.
   */
  readonly onConnect?: () => void
  readonly onHideThread: () => void
  readonly onClose: () => void
}

/**
 * It stands outside the component so that its identity never changes. React calls a ref callback
 * again whenever it gets a new function, so an inline one would scroll the panel into view after
 * each render instead of once on mounting. React may pass null when the panel is removed, which
 * the optional chaining covers.
 */
const bringIntoView = (panel: HTMLElement | null) =>
  void panel?.scrollIntoView({ block: 'nearest' })

/** Explains how the selected node is connected to the centre, and offers what can be done about it. */
export function ConnectionDetailPanel({
  graph,
  node,
  projectId,
  center,
  surface,
  onConnect,
  onHideThread,
  onClose,
}: Props) {
  const { t } = useTranslation()
  // The toggle for this state is rendered just for mentions without a dialogue. With a dialogue,
  // the shared segments are listed at once, so the state is left at its starting value and the
  // list doesn't appear twice.
  const [areDetailsOpen, setDetailsOpen] = useState(false)
  const { entity, mention } = node
  const isThread = node.orbit === 'mention'
  // A node that has relationships but no mention ends up with 0 here, like a mention without
  // shared segments.
  const count = mention?.sharedSegments.length ?? 0
  // This is false when nothing is shared. React renders nothing for false, so the value serves
  // both as the text and as the condition for its paragraph.
  const together = count > 0 && t('relationships.graph.mentionedTogether', { count })
  const dialogue = mention?.dialogue
  // Rendered for threads alone. The dialogue wins over a suggestion, and the plain text about
  // mentions is the last resort: a thread with 3 shared segments and no dialogue or suggestion
  // gets false here, because the sentence with the count already explains it.
  const summary = dialogue
    ? t('relationships.graph.threadBetween', { first: center?.name ?? '', second: entity.name })
    : mention?.isSuggested
      ? t('relationships.graph.suggestedConnection')
      : !together && t('relationships.graph.linkedByMentions')
  // Parallel relationships can carry the same label, so the Set keeps the first of each: labels A,
  // B, A are shown as "A, B".
  const labels = [...new Set(relationshipsOf(graph, node.id).map(({ label }) => label))]
  const closeByEscape = (event: KeyboardEvent) => {
    // React also bubbles events from portals to their React parents, although their elements lie
    // elsewhere in the page. The contains check ignores those, so Escape pressed in such a layer
    // doesn't close the panel as well.
    if (event.key !== 'Escape' || !event.currentTarget.contains(event.target as Node)) return
    event.preventDefault()
    onClose()
  }
  return (
    <section
      ref={bringIntoView}
      className="connection-details"
      aria-label={t('relationships.graph.connectionsFor', { name: entity.name })}
      onKeyDown={closeByEscape}
    >
      <header className="flex items-center justify-between gap-2 text-sm font-semibold">
        <EntityLink entity={entity} surface={surface} />
        <Button
          variant="ghost"
          size="iconXs"
          className="-me-1"
          aria-label={t('relationships.graph.closeConnections')}
          onClick={onClose}
        >
          <Glyph name="cross" size={12} />
        </Button>
      </header>
      {!isThread && (
        <p>
          {t('relationships.graph.relationshipState')} · {labels.join(', ')}
        </p>
      )}
      {isThread && summary && <p>{summary}</p>}
      {together && <p>{together}</p>}
      {mention && dialogue && count > 0 && <Evidence mention={mention} surface={surface} />}
      {dialogue && <DialogueFacts dialogue={dialogue} />}
      {mention && mention.outgoing + mention.incoming > 0 && (
        <p>
          {t('relationships.graph.directionalMentionEvidence', {
            center: center?.name ?? '',
            name: entity.name,
            outgoing: mention.outgoing,
            incoming: mention.incoming,
          })}
        </p>
      )}
      {mention && areDetailsOpen && <Evidence mention={mention} surface={surface} />}
      {dialogue && projectId && center && (
        <ConversationEvidence
          projectId={projectId}
          conceptId={center.id}
          otherConceptId={entity.id}
        />
      )}
      {mention && (
        <footer className="mt-1 flex flex-wrap gap-1">
          {isThread && onConnect && (
            <Button variant="outline" size="xs" onClick={onConnect}>
              {t('relationships.graph.connect')}
            </Button>
          )}
          {!dialogue && (
            <Button
              variant="ghost"
              size="xs"
              aria-expanded={areDetailsOpen}
              onClick={() => setDetailsOpen(!areDetailsOpen)}
            >
              {t(`relationships.graph.${areDetailsOpen ? 'hideDetails' : 'viewEvidence'}`)}
            </Button>
          )}
          {isThread && (
            <DropdownMenu>
              <DropdownMenuTrigger
                render={
                  <Button
                    variant="ghost"
                    size="iconXs"
                    className="ms-auto -me-1"
                    aria-label={t('common.shared.moreActions')}
                  />
                }
              >
                <LineIcon icon={MoreHorizontalIcon} size={14} />
              </DropdownMenuTrigger>
              <DropdownMenuContent align="end">
                <DropdownMenuItem onClick={onHideThread}>
                  {t('relationships.graph.hideThread')}
                </DropdownMenuItem>
              </DropdownMenuContent>
            </DropdownMenu>
          )}
        </footer>
      )}
    </section>
  )
}

function DialogueFacts({ dialogue }: { readonly dialogue: DialogueInteractionSummary }) {
  const { t } = useTranslation()
  // Adds up the counts of the evidence levels, so counts of 2, 0 and 1 give 3 conversations.
  // Because reduce gets no start value, the record must hold at least one level, even if its count
  // is 0.
  const count = Object.values(dialogue.evidenceLevelCounts).reduce((sum, each) => sum + each)
  return (
    <p>
      {t('relationships.graph.dialogueTogether', {
        conversations: t('relationships.graph.dialogueConversations', { count }),
        segments: t('relationships.graph.dialogueSegments', { count: dialogue.segmentIds.length }),
      })}
      {dialogue.unknownGapCount > 0 && ` ${t('relationships.graph.dialogueUnassigned')}`}
    </p>
  )
}

/**
 * Lists the shared segments as links. A segment whose name is undefined is shown by a text made
 * from its id.
 */
function Evidence({
  mention,
  surface,
}: {
  readonly mention: GraphMention
  readonly surface: string
}) {
  const { t } = useTranslation()
  // With no shared segment the evidence is a direct mention, which is said in a sentence in place
  // of an empty list. The panel reaches this case through the toggle, since its dialogue branch
  // requires a count above 0.
  if (mention.sharedSegments.length === 0)
    return <p>{t('relationships.graph.directMentionEvidence')}</p>
  return (
    <ul aria-label={t('relationships.graph.sharedSegments')} className="grid grid-cols-1 gap-1">
      {mention.sharedSegments.map(
        ({ id, color, name = t('relationships.graph.openSegment', { id }) }) => (
          <li key={id}>
            <EntityLink entity={{ type: 'segment', id, name, color }} surface={surface} />
          </li>
        ),
      )}
    </ul>
  )
}

/**
 * Serves both the panel's heading and the segments in the evidence list, so a segment is passed in
 * as an entity look built from its id, name and colour.
 */
function EntityLink({
  entity,
  surface,
}: {
  readonly entity: EntityLook
  readonly surface: string
}) {
  const hintOf = useNamesakeHints()
  return (
    <PageLink
      to={entityPath(entity.type, entity.id)}
      className="flex min-w-0 grow items-center gap-1.5 text-foreground no-underline hover:underline"
    >
      <EntityIcon entity={entity} surface={surface} />
      <EntityName entity={entity} surface={surface} />
      <NameHint text={hintOf(entity.type, entity.id)} />
    </PageLink>
  )
}
