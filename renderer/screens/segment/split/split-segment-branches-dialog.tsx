/*
 * Asks whether a split should go ahead and leaves both answers to the parent, which shows the
 * dialog by mounting it and hides it by unmounting it.
 */
import { Button } from '@pages/foundation/kit/button'
import {
  AlertDialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'

type SplitSegmentBranchesDialogProps = {
  /**
   * Confirming doesn't call onClose, so closing afterwards is up to the parent.
   */
  readonly onConfirm: () => void
  readonly onClose: () => void
}

export function SplitSegmentBranchesDialog({
  onConfirm,
  onClose,
}: SplitSegmentBranchesDialogProps) {
  const { t } = useTranslation()
  // Since open is fixed, the dialog can't close itself. A request to close arrives as false and
  // becomes onClose; true is ignored.
  return (
    <AlertDialog open onOpenChange={isOpen => !isOpen && onClose()}>
      <DialogContent showClose={false}>
        <DialogHeader className="pe-0">
          <DialogTitle>{t('documentBranches.splitTitle')}</DialogTitle>
          <DialogDescription>{t('documentBranches.splitDescription')}</DialogDescription>
        </DialogHeader>
        <DialogFooter>
          <Button variant="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button onClick={onConfirm}>{t('common.createSegment')}</Button>
        </DialogFooter>
      </DialogContent>
    </AlertDialog>
  )
}
