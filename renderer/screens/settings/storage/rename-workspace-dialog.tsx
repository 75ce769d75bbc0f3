/*
 * Lets the workspace be renamed, with a preview of the path that results. The trimmed text, not
 * the raw input, decides whether submitting is possible, and it is what the mutation receives.
 * While the rename is pending, the controls are disabled and requests to close are ignored. The
 * parent owns `open` and is told to close after a cancel, a success or a failed restart.
 */
import { RestartFailedError } from '@pages/foundation/data/backups/backups'
import { useRenameWorkspace } from '@pages/foundation/data/workspace/workspace-location'
import { Button } from '@pages/foundation/kit/button'
import { Input } from '@pages/foundation/kit/fields/input'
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
import { type SubmitEvent, useState } from 'react'
import { PathChangePreview } from './move-dialog-parts'
import { lastPathComponent, withLastComponent } from './workspace-paths'

interface RenameWorkspaceDialogProps {
  open: boolean
  onClose: () => void
  workspacePath: string
}

export function RenameWorkspaceDialog({
  open,
  onClose,
  workspacePath,
}: RenameWorkspaceDialogProps) {
  const { t } = useTranslation()
  const currentName = lastPathComponent(workspacePath)
  // The current name is just the starting value; a later change of `workspacePath` doesn't alter
  // the text until a cancel resets it.
  const [typed, setTyped] = useState(currentName)
  const { mutate: rename, isPending } = useRenameWorkspace()
  // Spaces around the name don't count, though the field keeps showing them as typed.
  const name = typed.trim()
  // The comparison is exact, so "novel" is a new name for "Novel", while " Novel " is not. Without
  // a new name the preview gets an empty path and shows a dash.
  const isNewName = name !== '' && name !== currentName
  // Resets the text as well, so the next opening starts from the current name and not from an
  // abandoned draft.
  const cancel = () => {
    setTyped(currentName)
    onClose()
  }
  const submit = (event: SubmitEvent) => {
    event.preventDefault()
    // Enter in the field can submit the form, so the button's conditions are checked here again.
    if (!isNewName || isPending) return
    // Each error raises a toast, but its kind decides about closing: a `RestartFailedError` closes
    // the dialog as a success does, and any other error leaves it open with the typed text in
    // place.
    rename(name, {
      onError: ({ message }) => toast.error(message || t('workspaceLocation.rename.error')),
      // After a refusal, the name can be corrected.
      onSettled: (_, error) => (!error || error instanceof RestartFailedError) && onClose(),
    })
  }
  // Any requested change of the open state counts as a cancel, so Escape also resets the text.
  return (
    <Dialog open={open} onOpenChange={() => isPending || cancel()}>
      <DialogContent showClose={false} render={<form onSubmit={submit} />}>
        <DialogHeader>
          <DialogTitle>{t('workspaceLocation.renameWorkspace')}</DialogTitle>
          <DialogDescription>{t('workspaceLocation.rename.confirmDescription')}</DialogDescription>
        </DialogHeader>
        <div className="grid gap-4">
          <Input
            data-testid="workspace-route-name-input"
            aria-label={t('common.workspaceName')}
            value={typed}
            onValueChange={value => setTyped(value)}
            disabled={isPending}
          />
          <PathChangePreview
            from={workspacePath}
            to={isNewName ? withLastComponent(workspacePath, name) : ''}
            testIdPrefix="workspace-route-rename-confirm"
          />
        </div>
        <DialogFooter>
          <Button variant="outline" disabled={isPending} onClick={cancel}>
            {t('common.cancel')}
          </Button>
          <Button
            type="submit"
            data-testid="workspace-route-confirm-rename-button"
            disabled={!isNewName || isPending}
          >
            {t(isPending ? 'workspaceLocation.rename.renaming' : 'common.shared.renameAndRestart')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
