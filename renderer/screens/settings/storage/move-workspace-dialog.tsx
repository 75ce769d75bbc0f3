/*
 * Asks for confirmation before the workspace is moved into another parent folder. The name is the
 * last component of the current path, and it has to be typed before the move can start. Submitting
 * gives the mutation just the destination parent. While the move is pending, the controls are
 * disabled and the dialog ignores requests to close; once it settles, the dialog closes.
 */
import { useRelocateWorkspace } from '@pages/foundation/data/workspace/workspace-location'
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
import { type SubmitEvent, useState } from 'react'
import { ConfirmNameField, PathChangePreview } from './move-dialog-parts'
import { isSameWorkspaceName, joinPath, lastPathComponent } from './workspace-paths'

interface MoveWorkspaceDialogProps {
  open: boolean
  onClose: () => void
  workspacePath: string
  /**
   * The folder that is to hold the workspace, not its full new path: for a workspace named Novel,
   * the preview joins Novel to this folder.
   */
  destinationParent: string
}

export function MoveWorkspaceDialog(props: MoveWorkspaceDialogProps) {
  const { open, onClose, workspacePath, destinationParent } = props
  const { t } = useTranslation()
  const [typed, setTyped] = useState('')
  const { mutate: move, isPending } = useRelocateWorkspace()
  const name = lastPathComponent(workspacePath)
  const canMove = !isPending && isSameWorkspaceName(typed, name)
  // The typed name is cleared because this component can stay mounted while closed; otherwise the
  // next opening would start already confirmed.
  const close = () => {
    setTyped('')
    onClose()
  }
  const submit = (event: SubmitEvent) => {
    // The dialog content is rendered as a form, so Enter in the field submits too. Without this
    // call the browser would load the page anew.
    event.preventDefault()
    // Checks the button's condition again, so no second move starts while one is pending.
    if (!canMove) return
    move(destinationParent, {
      // The dialog closes after a failure too, so the toast is what tells of it; a new try means
      // typing the name again.
      onError: ({ message }) => toast.error(message || t('workspaceLocation.errors.move')),
      onSettled: close,
    })
  }
  return (
    <Dialog open={open} disablePointerDismissal={false} onOpenChange={() => isPending || close()}>
      <DialogContent showClose={false} render={<form onSubmit={submit} />}>
        <DialogHeader>
          <DialogTitle>{t('workspaceLocation.confirmTitle')}</DialogTitle>
          <DialogDescription>{t('workspaceLocation.confirmDescription')}</DialogDescription>
        </DialogHeader>
        <div className="grid gap-4">
          <ul className="list-disc ps-5">
            <li>{t('workspaceLocation.warningDoNotClose')}</li>
            <li>{t('workspaceLocation.warningFreeSpace')}</li>
          </ul>
          <PathChangePreview
            from={workspacePath}
            to={joinPath(destinationParent, name)}
            testIdPrefix="workspace-route-confirm"
          />
          <ConfirmNameField
            name={name}
            value={typed}
            onValueChange={setTyped}
            disabled={isPending}
            testId="workspace-route-confirm-input"
          />
        </div>
        <DialogFooter>
          <Button variant="outline" disabled={isPending} onClick={close}>
            {t('common.cancel')}
          </Button>
          <Button
            type="submit"
            data-testid="workspace-route-confirm-move-button"
            disabled={!canMove}
          >
            {t(isPending ? 'workspaceLocation.moving' : 'workspaceLocation.confirmAndMove')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
