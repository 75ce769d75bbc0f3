import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useDeleteProject } from './use-delete-project'

type Props = {
  readonly project: { readonly id: number; readonly name: string }
  readonly open: boolean
  readonly onClose: () => void
}

/** Stays open when the deletion fails. */
export function DeleteProjectDialog({ project, open, onClose }: Props) {
  const { t } = useTranslation()
  const { mutate: deleteProject, isPending } = useDeleteProject()
  const onError = () => void toast.error(t('overview.library.saveError'))
  return (
    <DeleteConfirmDialog
      open={open}
      onOpenChange={onClose}
      itemName={project.name}
      warning={t('overview.library.deleteBookWarning')}
      loading={isPending}
      onConfirm={() => deleteProject(project.id, { onSuccess: onClose, onError })}
    />
  )
}
