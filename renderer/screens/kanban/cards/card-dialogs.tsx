/*
 * Holds the dialogs that a board opens for a card: one to delete what stands behind it and one to
 * show an image large. They are open as long as they are mounted, and `onClose` tells the caller
 * to drop them. Images have their own delete dialog, and the other types share one that moves them
 * to the trash.
 */
import { useDeleteConcept } from '@pages/features/concepts/use-delete-concept'
import { DeleteImageDialog } from '@pages/features/images/delete-image-dialog'
import { useDeleteSegment } from '@pages/features/segments/use-delete-segment'
import { useProjectImages } from '@pages/foundation/data/images/project-images'
import { useDeleteNote } from '@pages/foundation/data/notes/notes'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import {
  Dialog,
  DialogContent,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { KanbanCard } from '@shared/planning/kanban-board'

type CardDialogProps = { readonly card: KanbanCard; readonly onClose: () => void }

/** Deletes the entity behind a card, wherever else it is shown. */
export function DeleteCardDialog({ card, onClose }: CardDialogProps) {
  const { id, project_id, title, entityType } = card
  if (entityType !== 'image') return <MoveToTrashDialog {...{ card, onClose, entityType }} />
  return <DeleteImageDialog open image={{ id, project_id, name: title }} onOpenChange={onClose} />
}

/**
 * `entityType` is passed beside the card because the check in `DeleteCardDialog` narrows the local
 * variable, not `card.entityType`.
 */
type MoveToTrashProps = CardDialogProps & {
  readonly entityType: Exclude<KanbanCard['entityType'], 'image'>
}

function MoveToTrashDialog({ card, entityType, onClose }: MoveToTrashProps) {
  const { t } = useTranslation()
  const { id, project_id } = card
  const segment = useDeleteSegment()
  // Hooks can't depend on the type, so all three mutations are set up and `entityType` picks one.
  // Notes and concepts take the project id here, a segment takes it with the call.
  const others = { note: useDeleteNote(project_id), concept: useDeleteConcept(project_id) }
  const remove = async () => {
    if (entityType === 'segment') await segment.mutateAsync({ id, project_id })
    else await others[entityType].mutateAsync(id)
    // Reached only once the deletion has resolved. A rejection goes to `attempt` instead and
    // doesn't call `onClose` from here.
    onClose()
  }
  return (
    <DeleteConfirmDialog
      open
      onOpenChange={onClose}
      title={t('kanban.cards.deleteTitle', { type: t(`common.${entityType}`) })}
      itemName={card.title}
      movesToTrash
      loading={(entityType === 'segment' ? segment : others[entityType]).isPending}
      onConfirm={() => attempt(remove, t('kanban.cards.deleteFailed'))}
    />
  )
}

export function ImageCardDialog({ card, onClose }: CardDialogProps) {
  // Until the images have loaded, or if the card's image isn't among them, the thumbnail is shown;
  // with neither, `src` is left out.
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
