/*
 * Tells the writer that the workspace lies in a cloud folder, and offers a dialog that moves it
 * out and turns sync on in one go. The dialog collects a destination and the typed workspace name,
 * then hands the move to a mutation. Its outcome comes back either as a result status or as an
 * error, and both are turned into one problem text and one flag for whether the move is done. Once
 * it is done, the form gives way to a restart button.
 */
import { RestartFailedError } from '@pages/foundation/data/backups/backups'
import { useSetupRecord } from '@pages/foundation/data/workspace/setup-record'
import {
  restartApp,
  useChooseDestination,
  useMoveWorkspaceAndTurnOnSync,
} from '@pages/foundation/data/workspace/workspace-location'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { LabelledValueRow } from '../status/labelled-value-row'
import { ConfirmNameField } from '../storage/move-dialog-parts'
import { isSameWorkspaceName, lastPathComponent } from '../storage/workspace-paths'

/**
 * Common start of the dialog's text keys; the keys built from it below must exist under this path.
 */
const TEXTS = 'updates.backups.sync.move'

interface CloudPlace {
  /** The cloud service's name. */
  provider: string
  /** The folder that the workspace lies in now, and is synced through afterwards. */
  syncFolder: string
}

/** Why sync can't be turned on, and the way out. */
export function WorkspaceInCloudNotice(place: CloudPlace) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  return (
    <div data-testid="sync-workspace-in-cloud" className="flex gap-2 rounded-md bg-muted px-3 py-2">
      <Glyph name="alert" size={16} className="mt-0.5 flex-none" />
      <div className="grid justify-items-start gap-2 pb-1">
        <p>{t('updates.backups.sync.workspaceInCloud', { provider: place.provider })}</p>
        <Button
          variant="outline"
          size="sm"
          data-testid="sync-move-workspace"
          onClick={() => setIsOpen(true)}
        >
          {t('updates.backups.sync.moveAndSync')}
        </Button>
      </div>
      <MoveWorkspaceAndSyncDialog {...place} open={isOpen} onClose={() => setIsOpen(false)} />
    </div>
  )
}

/**
 * Stays mounted while closed, because the notice always renders it and only changes the open flag.
 * State in here therefore outlives closing, unless it is cleared by hand.
 */
function MoveWorkspaceAndSyncDialog(props: CloudPlace & { open: boolean; onClose: () => void }) {
  const { provider, syncFolder, open, onClose } = props
  const { t } = useTranslation()
  // The last part of the workspace's path is the name that has to be typed to confirm.
  const name = lastPathComponent(useSetupRecord().data?.projectPath ?? '')
  const [typed, setTyped] = useState('')
  const { destination, chooseDestination, move, isMoving, hasMoved, problem } = useMove(syncFolder)
  // Clears the typed name so that every opening asks for it anew. The chosen destination is kept.
  const close = () => {
    setTyped('')
    onClose()
  }
  // Locked after a move as well as during one: taking a new folder resets the mutation, which
  // would wipe the outcome that hasMoved is read from.
  const chooseButton = (
    <Button variant="outline" size="sm" disabled={isMoving || hasMoved} onClick={chooseDestination}>
      {t('common.shared.chooseFolder')}
    </Button>
  )
  // Every request to close, such as Escape or a press outside, is ignored while the move runs.
  // Confirming needs three things together: a destination, no move under way, and a typed name
  // that matches.
  return (
    <Dialog open={open} disablePointerDismissal={false} onOpenChange={() => isMoving || close()}>
      <DialogContent
        showClose={false}
        data-testid="move-workspace-and-sync-dialog"
        className="max-w-lg"
      >
        <DialogHeader>
          <DialogTitle>{t(`${TEXTS}.title`, { provider })}</DialogTitle>
          <DialogDescription>{t(`${TEXTS}.description`, { provider })}</DialogDescription>
        </DialogHeader>
        <div className="grid gap-4">
          <dl className="grid gap-2">
            <LabelledValueRow
              label={t(`${TEXTS}.destinationLabel`)}
              value={destination ?? t(`${TEXTS}.destinationEmpty`)}
              muted={!destination}
              action={chooseButton}
            />
            <LabelledValueRow label={t(`${TEXTS}.syncFolderLabel`)} value={syncFolder} />
          </dl>
          <p>{t(`${TEXTS}.otherComputers`, { provider })}</p>
          {problem && (
            <p role="alert" className="text-destructive wrap-anywhere">
              {problem}
            </p>
          )}
          {!hasMoved && (
            <ConfirmNameField
              name={name}
              value={typed}
              onValueChange={setTyped}
              disabled={isMoving}
              testId="move-workspace-and-sync-confirm-input"
            />
          )}
        </div>
        {hasMoved ? (
          <DialogFooter>
            <Button onClick={() => restartApp().catch(reportFailure)}>
              {t(`${TEXTS}.restart`)}
            </Button>
          </DialogFooter>
        ) : (
          <DialogFooter>
            <Button variant="outline" disabled={isMoving} onClick={close}>
              {t('common.cancel')}
            </Button>
            <Button
              data-testid="move-workspace-and-sync-confirm"
              disabled={!destination || isMoving || !isSameWorkspaceName(typed, name)}
              onClick={move}
            >
              {t(`${TEXTS}.${isMoving ? 'moving' : 'confirm'}`)}
            </Button>
          </DialogFooter>
        )}
      </DialogContent>
    </Dialog>
  )
}

/**
 * Joins the folder picker and the move into what the dialog needs. The destination is local state,
 * while progress and outcome are read from the mutation.
 */
function useMove(syncFolder: string) {
  const { t } = useTranslation()
  const [destination, setDestination] = useState<string | null>(null)
  const picker = useChooseDestination()
  const { mutate, reset, isPending, data: result, error } = useMoveWorkspaceAndTurnOnSync()
  // This error means that the move itself went through and only the restart didn't, so it counts
  // as moved below and must not be shown as a failed move.
  const hasRestartFailed = error instanceof RestartFailedError

  // One text at a time: a picker error comes first, then an error of the move, then the result's
  // status. A restart error is shown with its own message alone, while other errors get the
  // "failed" sentence in front. A plain 'moved', like no result at all, gives null.
  function describeProblem(): string | null {
    if (picker.error) return picker.error.message
    if (error) return hasRestartFailed ? error.message : `${t(`${TEXTS}.failed`)} ${error.message}`
    switch (result?.status) {
      case 'moved-without-sync':
        return t(`${TEXTS}.movedWithoutSync`, { folder: syncFolder })
      case 'destination-in-cloud-folder':
        return t(`${TEXTS}.destinationInCloud`, {
          provider: t(`cloudSyncFolder.providers.${result.provider}`),
        })
      case 'destination-not-absolute':
        return t(`${TEXTS}.destinationInvalid`)
      case 'not-in-cloud-folder':
        return t(`${TEXTS}.failed`)
      default:
        return null
    }
  }

  // Runs when the picker succeeds, which includes ending without a folder; in that case the
  // earlier destination stays.
  const takeFolder = (folder: string | null) => {
    if (!folder) return
    setDestination(folder)
    // Forgets the last attempt, so that a complaint about the old folder doesn't stand beside the
    // new one.
    reset()
  }
  return {
    destination,
    chooseDestination: () => picker.mutate(undefined, { onSuccess: takeFolder }),
    // Does nothing without a destination. The void keeps the expression's value from becoming the
    // handler's result.
    move: () => void (destination && mutate(destination)),
    isMoving: isPending,
    /** Only a restart remains. */
    hasMoved:
      hasRestartFailed || result?.status === 'moved-without-sync' || result?.status === 'moved',
    problem: describeProblem(),
  }
}
