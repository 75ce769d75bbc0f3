import { reportSyncedNow } from '@pages/foundation/data/sync/sync-actions'
import { toast } from '@pages/foundation/kit/popups/toast'
import { waitForEditorSaves } from '@pages/foundation/saves/wait-for-saves'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { WaitingSnapshot } from '@shared/sync/sync-status'
import { useEffect, useEffectEvent, useState } from 'react'
import { describeChosenVersion } from './connectivity-texts'

/**
 * The two versions as they are now. Since they were compared, the writer may have gone on for hours, or have chosen
 * on the other computer: then nothing is left to ask, and a notice says which version it was.
 */
export function useComparedVersions(seen: WaitingSnapshot, onSettled: () => void) {
  const { t } = useTranslation()
  const [waiting, setWaiting] = useState(seen)
  const [isComparing, setIsComparing] = useState(true)

  const compare = async () => {
    setIsComparing(true)
    const status = await waitForEditorSaves()
      .then(() => window.api.syncNow())
      .catch(() => null)
    const next = status ? status.pull.waiting : waiting
    if (next?.reason === 'diverged') {
      setWaiting(next)
      setIsComparing(false)
      return
    }
    onSettled()
    if (next?.chosen) {
      const { title, detail } = describeChosenVersion(t, next.chosen)
      toast.warning(title, { description: detail })
    } else if (status && (next || status.pull.problem)) reportSyncedNow(status)
    else toast.success(t('footer.sync.choose.settled'))
  }
  const compareFirst = useEffectEvent(compare)
  useEffect(() => void compareFirst(), [])
  return { waiting, isComparing, compare }
}
