import type { DocumentBranch } from '@pages/foundation/data/document-branches'
import { Button } from '@pages/foundation/kit/button'
import { DeleteConfirmDialog } from '@pages/foundation/kit/delete-confirm-dialog'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { NewDocumentBranchDialog } from './new-document-branch-dialog'
import type { DocumentBranchActions } from './use-document-branch-actions'

export type BranchDialog = 'new' | 'makePrimary' | 'delete'

type DocumentBranchDialogsProps = {
  readonly dialog: BranchDialog | null
  readonly branch: DocumentBranch | undefined
  readonly branches: readonly DocumentBranch[]
  readonly actions: DocumentBranchActions
  readonly isFromPrimary?: boolean
  readonly onClose: () => void
}

/** The one dialog of a document's branches that is open, if any. */
export function DocumentBranchDialogs({
  dialog,
  branch,
  branches,
  actions,
  isFromPrimary = false,
  onClose,
}: DocumentBranchDialogsProps) {
  const { t } = useTranslation()
  const closeWhenDone = async (act: () => Promise<boolean>) => {
    if (await act()) onClose()
  }
  if (dialog === 'new') {
    return (
      <NewDocumentBranchDialog
        isFromPrimary={isFromPrimary}
        branches={branches}
        onSubmit={actions.create}
        onClose={onClose}
      />
    )
  }
  if (!dialog || !branch) return null
  if (dialog === 'makePrimary') {
    return (
      <BranchConfirmDialog
        title={t('documentBranches.makePrimaryTitle', { name: branch.name })}
        description={t('documentBranches.makePrimaryDescription')}
        confirmLabel={t('documentBranches.makePrimaryConfirm')}
        isPending={actions.isMakingPrimary}
        onConfirm={() => closeWhenDone(actions.makePrimary)}
        onClose={onClose}
      />
    )
  }
  return (
    <DeleteConfirmDialog
      open
      title={t('documentBranches.deleteTitle', { name: branch.name })}
      description={t('documentBranches.deleteDescription')}
      loading={actions.isDeleting}
      onConfirm={() => closeWhenDone(actions.deleteBranch)}
      onOpenChange={isOpen => !isOpen && onClose()}
    />
  )
}

type BranchConfirmDialogProps = {
  readonly title: string
  readonly description: string
  readonly confirmLabel: string
  readonly isPending: boolean
  readonly onConfirm: () => void
  readonly onClose: () => void
}

export function BranchConfirmDialog({
  title,
  description,
  confirmLabel,
  isPending,
  onConfirm,
  onClose,
}: BranchConfirmDialogProps) {
  const { t } = useTranslation()
  return (
    <Dialog open onOpenChange={isOpen => !isOpen && onClose()}>
      <DialogContent showClose={false}>
        <DialogHeader className="pe-0">
          <DialogTitle>{title}</DialogTitle>
          <DialogDescription>{description}</DialogDescription>
        </DialogHeader>
        <DialogFooter>
          <Button variant="outline" disabled={isPending} onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button disabled={isPending} onClick={onConfirm}>
            {confirmLabel}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
