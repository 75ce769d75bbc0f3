/*
 * Shows whom a concept talks to as a graph, and below it the conversations with the selected
 * partner. The partners come from one query and are given names by the speaker lookup. Selecting
 * one in the graph sets an id, which decides whose conversations are loaded, page by page. Lines
 * without a speaker can be assigned one right in the list. Each query has its own waiting and
 * retry state, so a failure in the conversations leaves the graph usable.
 */
import HelpCircleIcon from '@hugeicons/core-free-icons/HelpCircleIcon'
import { DialogueConversationList } from '@pages/features/dialogue/dialogue-conversation-list'
import { DialogueSpeakerPicker } from '@pages/features/dialogue/dialogue-speaker-picker'
import {
  DialogueNote,
  DialogueRetry,
  VoicesSkeleton,
} from '@pages/features/dialogue/dialogue-status'
import { useSpeakers } from '@pages/features/dialogue/use-speakers'
import { VoicesTab } from '@pages/features/dialogue/voices-tab'
import {
  useVoiceConversations,
  useVoicePartners,
} from '@pages/foundation/data/dialogue/dialogue-analysis'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { compareNames } from '@shared/utils/by-name'
import { useState } from 'react'
import { useAssignDialogueSpeaker } from './use-assign-dialogue-speaker'
import { VoicesInteractionGraph } from './voices-interaction-graph'

type Props = { readonly projectId: number; readonly conceptId: number }

/** With whom a concept speaks, and what they say. Give it a key for each concept. */
export const ConceptVoicesTab = (props: Props) => (
  <VoicesTab projectId={props.projectId} skeleton={<VoicesSkeleton graph />}>
    <Partners {...props} />
  </VoicesTab>
)

function Partners({ projectId, conceptId }: Props) {
  const { t } = useTranslation()
  const speakerOf = useSpeakers(projectId)
  const { data, isPending, isError, refetch } = useVoicePartners(projectId, conceptId)
  // Holds only what was clicked, and stays null until then. It outlives a change of concept unless
  // the tab has a key.
  const [chosenId, setChosenId] = useState<number | null>(null)
  if (isPending) return <VoicesSkeleton graph />
  // Partners whose name the lookup does not know are left out, so the graph can show fewer than
  // the analysis returned. Sorting is done on the new array, not on the query's cached data, and
  // its first entry matters below.
  const partners = (data?.partners ?? [])
    .map(({ conceptId: id, conversationCount: count }) => ({ id, count, ...speakerOf(id) }))
    .filter(({ name }) => name !== undefined)
    .sort((a, b) => compareNames(a.label, b.label))
  // Falls back to the first partner by name when nothing was chosen, or when the chosen one is no
  // longer in the list. It is undefined only when there are no partners.
  const selected = partners.find(({ id }) => id === chosenId) ?? partners[0]
  const center = speakerOf(conceptId)
  // A failed query can still hold earlier partners, so the retry button may stand above their
  // conversations. With no partner and no error, the note about missing conversations appears,
  // together with the one about an incomplete analysis when that applies.
  return (
    <>
      <VoicesInteractionGraph
        center={center}
        partners={partners}
        selectedId={selected?.id}
        onSelect={setChosenId}
      />
      <div className="voices-reading">
        {isError && <DialogueRetry onRetry={refetch} />}
        {selected && (
          <Conversations key={selected.id} {...{ projectId, conceptId }} partnerId={selected.id} />
        )}
        {!selected && data?.incomplete && (
          <DialogueNote role="status">{t('relationships.graph.dialogueIncomplete')}</DialogueNote>
        )}
        {!selected && !isError && (
          <DialogueNote className="flex items-center justify-center gap-1">
            {t('concept.voices.noConversation', { name: center.label })}
            <Button
              variant="ghost"
              size="iconXs"
              aria-label={t('concept.voices.conversationHelp')}
              tooltip={t('concept.voices.noConversationHelp')}
            >
              <LineIcon icon={HelpCircleIcon} size={14} />
            </Button>
          </DialogueNote>
        )}
      </div>
    </>
  )
}

/**
 * Keyed by partner in the parent, so nothing opened or half chosen in the list passes to another
 * one.
 */
function Conversations({
  projectId,
  conceptId,
  partnerId,
}: Props & { readonly partnerId: number }) {
  const { t } = useTranslation()
  const assign = useAssignDialogueSpeaker(projectId)
  const query = useVoiceConversations(projectId, conceptId, partnerId)
  // Empty until the first page has arrived, which keeps the list from rendering with no total to
  // read.
  const pages = query.data?.pages ?? []
  // All pages are joined into one list. The total is read from the first page, while a single
  // incomplete page marks the whole as incomplete. Retrying depends on what failed: after a failed
  // "load more" only that page is fetched again, otherwise the query is refetched. The button is
  // disabled during any fetch, so a second click cannot ask for another page meanwhile.
  return (
    <>
      {query.isPending && <VoicesSkeleton />}
      {pages[0] && (
        <DialogueConversationList
          showManuscriptContext
          projectId={projectId}
          fetching={query.isFetching}
          data={{
            conversations: pages.flatMap(({ conversations }) => conversations),
            totalCount: pages[0].totalCount,
            incomplete: pages.some(({ incomplete }) => incomplete),
          }}
          renderUnassignedSpeaker={(conversation, line) => (
            <DialogueSpeakerPicker
              projectId={projectId}
              segmentId={conversation.segmentId}
              onAssign={speakerId => assign(conversation, line, speakerId)}
            />
          )}
        />
      )}
      {query.isError && (
        <DialogueRetry onRetry={query.isFetchNextPageError ? query.fetchNextPage : query.refetch} />
      )}
      {query.hasNextPage && (
        <Button
          variant="outline"
          size="sm"
          className="mt-2 w-full"
          disabled={query.isFetching}
          onClick={() => query.fetchNextPage()}
        >
          {t('concept.voices.loadMore')}
        </Button>
      )}
    </>
  )
}
