import type { DocumentBranch } from '@pages/foundation/data/documents/document-branches'
import { Button } from '@pages/foundation/kit/button'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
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
  // Set on confirmation: typed text is saved first, and the page may show another branch by then.
  const [confirmed, setConfirmed] = useState<DocumentBranch | null>(null)
  const closeWhenDone = async (act: () => Promise<boolean>) => {
    setConfirmed(branch ?? null)
    const isDone = await act()
    setConfirmed(null)
    if (isDone) onClose()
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
  const name = (confirmed ?? branch)?.name
  if (!dialog || name === undefined) return null
  if (dialog === 'makePrimary') {
    return (
      <BranchConfirmDialog
        title={t('documentBranches.makePrimaryTitle', { name })}
        description={t('documentBranches.makePrimaryDescription')}
        confirmLabel={t('documentBranches.makePrimaryConfirm')}
        isPending={confirmed !== null}
        onConfirm={() => closeWhenDone(actions.makePrimary)}
        onClose={onClose}
      />
    )
  }
  return (
    <DeleteConfirmDialog
      open
      title={t('documentBranches.deleteTitle', { name })}
      description={t('documentBranches.deleteDescription')}
      loading={confirmed !== null}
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
