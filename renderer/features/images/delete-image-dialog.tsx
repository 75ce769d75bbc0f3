import { useDeleteImage, useImageUsage } from '@pages/foundation/data/images/project-images'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'

type DeleteImageDialogProps = {
  readonly image: { readonly id: number; readonly project_id: number; readonly name: string }
  readonly open: boolean
  readonly onOpenChange: (open: boolean) => void
}

/** An image belongs to the whole project: the question says how many places lose it. */
export function DeleteImageDialog({ image, open, onOpenChange }: DeleteImageDialogProps) {
  const { t } = useTranslation()
  const { mutateAsync, isPending } = useDeleteImage()
  const uses = useImageUsage(image.project_id, image.id).data ?? []
  const losing = uses.filter(({ usageType }) => usageType !== 'editor')
  const count = new Set(losing.map(({ sourceType, sourceId }) => `${sourceType} ${sourceId}`)).size
  const description = [
    t('gallery.imageDialog.deleteQuestion'),
    count > 0 && t('gallery.imageDialog.deleteUsed', { count }),
    losing.length < uses.length && t('gallery.imageDialog.deleteShown'),
  ]
  const remove = async () => {
    await mutateAsync(image.id)
    onOpenChange(false)
  }
  return (
    <DeleteConfirmDialog
      open={open}
      onOpenChange={onOpenChange}
      title={t('common.shared.deleteCount', { name: shortened(image.name) })}
      description={description.filter(Boolean).join(' ')}
      loading={isPending}
      onConfirm={() => attempt(remove, t('gallery.toasts.deleteFailed'))}
    />
  )
}

/** File names have no spaces to wrap at. */
const shortened = (name: string) =>
  name.length > 32 ? `${[...name].slice(0, 31).join('')}…` : name
