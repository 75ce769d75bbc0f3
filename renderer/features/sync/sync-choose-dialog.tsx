/*
 * Asks which of two diverged versions to go on with, and carries out the answer. The conflict is
 * compared afresh when the dialog mounts, and the choices stay disabled until that is done. A
 * choice is sent with the id of the version on show; if that turns out to be outdated, the
 * comparison runs again and either shows the newer conflict or closes the dialog with a notice.
 * Other results close it and report how the choice went.
 */
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { reportLoadResult, runHeldSyncLoad } from '@pages/foundation/data/sync/sync-actions'
import { formatDateTime } from '@pages/foundation/format/dates'
import { Button } from '@pages/foundation/kit/button'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { SyncVersionChoice, WaitingSnapshot } from '@shared/sync/sync-status'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useRef } from 'react'
import { describeSideChanges } from './connectivity-texts'
import { useComparedVersions } from './use-compared-versions'

interface SyncChooseDialogProps {
  seen: WaitingSnapshot
  open: boolean
  /**
   * Called on "Later", on dismissal, after an answer, and when a comparison finds nothing left to
   * ask.
   */
  onClose: () => void
  /** After the closing animation. */
  onClosed: () => void
}

/** Lets the writer go on with one of two versions that could not be merged. */
export function SyncChooseDialog({ seen, open, onClose, onClosed }: SyncChooseDialogProps) {
  const { t } = useTranslation()
  // Starts as the conflict seen on opening and is replaced when a comparison finds a newer one, so
  // texts and choice must use waiting, not seen.
  const { waiting, isComparing, compare } = useComparedVersions(seen, onClose)
  const { device, createdAt, restoredFrom, summary } = waiting
  const { mutate: choose, isPending, variables } = useChooseSyncVersion(waiting, onClose, compare)
  // The mutation keeps its last variables after it ends, so they tell the running choice just
  // while it is pending.
  const running = isPending ? variables : null
  // Focuses "Later", so that an accidental Enter or space doesn't pick a version.
  const later = useRef<HTMLButtonElement>(null)
  const description =
    summary?.reason === 'no-common-ancestor'
      ? 'footer.sync.choose.descriptionUnrelated'
      : 'footer.sync.choose.description'
  // The changes are crossed on purpose: keeping this computer's version lists what the other one
  // did, since that is put aside, and loading the other lists what was done here. Dismissal is
  // ignored while a choice runs, and onClosed waits for the end of the closing animation.
  return (
    <Dialog
      open={open}
      onOpenChange={() => isPending || onClose()}
      onOpenChangeComplete={isOpen => isOpen || onClosed()}
    >
      <DialogContent showClose={false} initialFocus={later} className="max-w-lg">
        <DialogHeader className="pe-0">
          <DialogTitle>{t('footer.sync.choose.title')}</DialogTitle>
          <DialogDescription>
            {restoredFrom !== null &&
              `${t('footer.sync.choose.restored', { device, date: formatDateTime(restoredFrom) })} `}
            {t(description, { device, date: formatDateTime(createdAt) })}
          </DialogDescription>
        </DialogHeader>
        <div className="grid gap-2">
          <SyncChoiceButton
            label={t(`footer.sync.choose.${running === 'this-computer' ? 'keeping' : 'keepThis'}`)}
            putsAside={t('footer.sync.choose.putsAside', { device })}
            changes={describeSideChanges(t, summary?.otherComputer)}
            detail={t('footer.sync.choose.keepThisDetail', { device })}
            disabled={isPending || isComparing}
            onChoose={() => choose('this-computer')}
          />
          <SyncChoiceButton
            label={t(
              `footer.sync.choose.${running === 'other-computer' ? 'loading' : 'loadOther'}`,
              { device },
            )}
            putsAside={t('footer.sync.choose.putsAsideHere')}
            changes={describeSideChanges(t, summary?.thisComputer)}
            detail={t('footer.sync.choose.loadOtherDetail')}
            disabled={isPending || isComparing}
            onChoose={() => choose('other-computer')}
          />
        </div>
        <DialogFooter>
          <Button ref={later} variant="ghost" disabled={isPending} onClick={onClose}>
            {t('footer.sync.choose.later')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

function useChooseSyncVersion(
  { device, snapshotId }: WaitingSnapshot,
  onAnswered: () => void,
  compare: () => Promise<void>,
) {
  const { t } = useTranslation()
  const client = useQueryClient()
  return useMutation({
    // The id ties the choice to the version the writer was shown.
    mutationFn: (choice: SyncVersionChoice) =>
      runHeldSyncLoad(() => window.api.chooseSyncVersion(choice, snapshotId)),
    onSuccess: result => {
      // The conflict has changed since it was shown, so the dialog is not closed here. The
      // comparison is not returned, because the mutation would wait for it and stay pending;
      // isComparing keeps the choices disabled instead.
      if (result === 'nothing-diverged' || result === 'replaced') return void compare()
      // A "failed" result closes the dialog too, and the refresh below follows it as it does the
      // other answers.
      onAnswered()
      if (result === 'kept') toast.success(t('footer.sync.choose.kept', { device }))
      else if (result === 'failed') toast.error(t('footer.sync.choose.failed'))
      else reportLoadResult(result, device)
      void refreshAfter(client, 'backupsChanged')
    },
    // A thrown error, unlike a "failed" result, leaves the dialog open, so the writer can choose
    // again.
    onError: () => toast.error(t('footer.sync.choose.failed')),
  })
}

interface SyncChoiceButtonProps {
  label: string
  putsAside: string
  /**
   * Empty when nothing is known of the changes; the button then shows putsAside alone, without the
   * full stop that would join the two.
   */
  changes: string
  detail: string
  disabled: boolean
  onChoose: () => void
}

const SyncChoiceButton = ({
  label,
  putsAside,
  changes,
  detail,
  disabled,
  onChoose,
}: SyncChoiceButtonProps) => (
  <Button
    variant="outline"
    pressFeedback="none"
    className="grid h-auto justify-start gap-1 px-4 py-3 text-start leading-normal font-normal whitespace-normal wrap-anywhere"
    disabled={disabled}
    onClick={onChoose}
  >
    <span className="text-base font-semibold">{label}</span>
    <span>{changes ? `${putsAside}. ${changes}` : putsAside}</span>
    <span className="text-muted-foreground">{detail}</span>
  </Button>
)
