/*
 * Shows a modal question with a cancel and a confirm button, and leaves both the open state and
 * the work to the caller. Cancel reports `false` through `onOpenChange`, confirm calls
 * `onConfirm`, and the dialog stays until the caller passes `open` as false. Texts that are not
 * passed fall back to translated ones about deleting.
 */
import { useTranslation } from '../../texts/translate'
import { Button } from '../button'
import {
  AlertDialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from './dialog'

interface DeleteConfirmDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Deletes. The dialog stays open until the caller closes it. */
  onConfirm: () => void
  title?: string
  description?: string
  /** A reason to think twice that holds only now. */
  warning?: string
  itemName?: string
  /** The named item can be restored. */
  movesToTrash?: boolean
  confirmText?: string
  confirmVariant?: 'default'
  cancelText?: string
  /**
   * Disables both buttons and changes the label of the second. Other ways of closing still reach
   * `onOpenChange`.
   */
  loading?: boolean
  loadingText?: string
}

export function DeleteConfirmDialog({
  open,
  onOpenChange,
  onConfirm,
  title,
  description,
  warning,
  itemName,
  movesToTrash = false,
  confirmText,
  confirmVariant,
  cancelText,
  loading = false,
  loadingText,
}: DeleteConfirmDialogProps) {
  const { t } = useTranslation()
  // A name wins over `description`: with `itemName` and `movesToTrash` the text comes from
  // `trashDescription`, and a `description` passed as well is not shown. An empty name counts as
  // none.
  const question = itemName
    ? t(`ui.deleteDialog.${movesToTrash ? 'trashDescription' : 'itemDescription'}`, {
        name: itemName,
      })
    : (description ?? t('ui.deleteDialog.description'))
  const action = loading
    ? (loadingText ?? t('ui.deleteDialog.deleting'))
    : (confirmText ?? t('common.delete'))
  return (
    <AlertDialog open={open} onOpenChange={onOpenChange}>
      <DialogContent showClose={false}>
        <DialogHeader className="pe-0">
          <DialogTitle>{title ?? t('ui.deleteDialog.title')}</DialogTitle>
          <DialogDescription>{question}</DialogDescription>
        </DialogHeader>
        {warning && (
          <p role="alert" className="text-base text-destructive">
            {warning}
          </p>
        )}
        <DialogFooter>
          <Button variant="outline" disabled={loading} onClick={() => onOpenChange(false)}>
            {cancelText ?? t('common.cancel')}
          </Button>
          <Button variant={confirmVariant ?? 'destructive'} disabled={loading} onClick={onConfirm}>
            {action}
          </Button>
        </DialogFooter>
      </DialogContent>
    </AlertDialog>
  )
}
