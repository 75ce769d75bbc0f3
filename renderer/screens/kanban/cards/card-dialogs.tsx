import { useDeleteConcept } from '@pages/features/concepts/use-delete-concept'
import { useDeleteSegment } from '@pages/features/segments/use-delete-segment'
import { useDeleteImage, useProjectImages } from '@pages/foundation/data/images/project-images'
import { useDeleteNote } from '@pages/foundation/data/notes/notes'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import {
  Dialog,
  DialogContent,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { KanbanCard } from '@shared/planning/kanban-board'

type CardDialogProps = { readonly card: KanbanCard; readonly onClose: () => void }

/** Deletes the entity behind a card. */
export function DeleteCardDialog({ card, onClose }: CardDialogProps) {
  const { t } = useTranslation()
  const { id, project_id, entityType } = card
  const type = t(`common.${entityType}`)
  const segment = useDeleteSegment()
  const others = {
    note: useDeleteNote(project_id),
    concept: useDeleteConcept(project_id),
    image: useDeleteImage(),
  }
  const remove = async () => {
    if (entityType === 'segment') await segment.mutateAsync({ id, project_id })
    else await others[entityType].mutateAsync(id)
    // what moves to the trash is announced with its Undo
    if (entityType === 'image') toast.success(t('kanban.cards.deleted', { type }))
    onClose()
  }
  return (
    <DeleteConfirmDialog
      open
      onOpenChange={onClose}
      title={t('kanban.cards.deleteTitle', { type })}
      itemName={card.title}
      movesToTrash={entityType !== 'image'}
      loading={(entityType === 'segment' ? segment : others[entityType]).isPending}
      onConfirm={() => attempt(remove, t('kanban.cards.deleteFailed'))}
    />
  )
}

export function ImageCardDialog({ card, onClose }: CardDialogProps) {
  const image = useProjectImages(card.project_id).data?.find(({ id }) => id === card.id)
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent className="max-w-4xl">
        <DialogHeader>
          <DialogTitle>{card.title}</DialogTitle>
        </DialogHeader>
        <img
          src={image?.url ?? card.thumbnailUrl ?? undefined}
          alt={card.title}
          className="mx-auto max-h-[75vh] rounded-md"
        />
      </DialogContent>
    </Dialog>
  )
}
