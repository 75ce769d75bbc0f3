/*
 * Fetches the conversations that two concepts share and shows them under a heading. Loading,
 * failure and data are separate conditions and not one choice.
 */
import { useDialogueInteractionEvidence } from '@pages/foundation/data/dialogue/dialogue-analysis'
import { useTranslation } from '@pages/foundation/texts/translate'
import { DialogueConversationList } from './dialogue-conversation-list'
import { DialogueNote, DialogueRetry } from './dialogue-status'

type Props = {
  readonly projectId: number
  readonly conceptId: number
  readonly otherConceptId: number
}

/** A few short conversations of two concepts. */
export function ConversationEvidence({ projectId, conceptId, otherConceptId }: Props) {
  const { t } = useTranslation()
  // When a later fetch fails, conversations from an earlier one can still be there, and they stay
  // visible below the retry. `isFetching` also covers a refresh behind shown data, which
  // `isPending` doesn't.
  const query = useDialogueInteractionEvidence(projectId, conceptId, otherConceptId)
  // Serves as the visible heading and as the name of the section, so the two can't drift apart.
  const title = t('relationships.graph.conversationEvidence')
  return (
    <section aria-label={title} className="mt-1 min-w-0 text-foreground">
      <h4 className="font-semibold">{title}</h4>
      {query.isPending && (
        <DialogueNote role="status">{t('relationships.graph.dialogueLoading')}</DialogueNote>
      )}
      {query.isError && <DialogueRetry onRetry={query.refetch} />}
      {query.data && (
        <DialogueConversationList
          projectId={projectId}
          data={query.data}
          fetching={query.isFetching}
        />
      )}
    </section>
  )
}
