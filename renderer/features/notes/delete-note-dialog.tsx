/*
 * Asks for confirmation before a note is deleted, and closes itself through the caller once the
 * deletion has succeeded.
 */
import { useDeleteNote } from '@pages/foundation/data/notes/notes'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'

type DeleteNoteDialogProps = {
  readonly projectId: number
  readonly noteId: number
  readonly onClose: () => void
}

export function DeleteNoteDialog({ projectId, noteId, onClose }: DeleteNoteDialogProps) {
  const { t } = useTranslation()
  const { mutateAsync: remove, isPending } = useDeleteNote(projectId)
  // `onClose` is chained to `remove`, so a failed deletion skips it and the dialog stays open for
  // another try.
  return (
    <DeleteConfirmDialog
      open
      onOpenChange={onClose}
      title={t('segment.notes.deleteTitle')}
      description={t('segment.notes.deleteDescription')}
      loading={isPending}
      onConfirm={() => attempt(() => remove(noteId).then(onClose))}
    />
  )
}
