/*
 * Decides what a voices tab shows from two queries, the service preferences and the project's
 * concepts: a retry button, the caller's skeleton, a note that the service is off, or the
 * children.
 */
import { useConcepts } from '@pages/foundation/data/concepts/concepts'
import { useProjectService } from '@pages/foundation/data/dialogue/project-services'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ReactNode } from 'react'
import { DialogueNote, DialogueRetry } from './dialogue-status'

type Props = {
  readonly projectId: number
  readonly skeleton: ReactNode
  readonly children: ReactNode
}

/** The frame of a voices tab. Mounts its content once the concepts are known and the service is on. */
export function VoicesTab({ projectId, skeleton, children }: Props) {
  const { t } = useTranslation()
  const { isEnabled, preferences } = useProjectService(projectId, 'dialogue-intelligence')
  const queries = [preferences, useConcepts(projectId)]
  // The order matters: an error is reported even while the other query is still loading, and
  // `isEnabled` is consulted only when neither query is pending or failed.
  const content = () => {
    if (queries.some(({ isError }) => isError)) {
      return <DialogueRetry onRetry={() => queries.map(query => query.refetch())} />
    }
    if (queries.some(({ isPending }) => isPending)) return skeleton
    return isEnabled ? children : <DialogueNote>{t('concept.voices.disabled')}</DialogueNote>
  }
  return <div className="flex min-h-0 flex-1 flex-col px-3 pt-2">{content()}</div>
}
