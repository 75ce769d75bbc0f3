import { nameWithHint } from '@pages/foundation/data/mentions/namesakes'
import { useProjectAnalytics } from '@pages/foundation/data/stats/writing-stats'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useDeleteProject } from './use-delete-project'

type Props = {
  readonly project: { readonly id: number; readonly name: string }
  readonly open: boolean
  readonly onClose: () => void
}

/** Stays open when the deletion fails. The words tell a novel from a first try of the same name. */
export function DeleteProjectDialog({ project, open, onClose }: Props) {
  const { t } = useTranslation()
  const { mutate: deleteProject, isPending } = useDeleteProject()
  const { data: analytics } = useProjectAnalytics(project.id)
  const words = analytics && t('common.count.words', { count: analytics.projectStats.heldWords })
  const onError = () => void toast.error(t('overview.library.saveError'))
  return (
    <DeleteConfirmDialog
      open={open}
      onOpenChange={onClose}
      itemName={nameWithHint(project.name, words)}
      warning={t('overview.library.deleteBookWarning')}
      loading={isPending}
      onConfirm={() => deleteProject(project.id, { onSuccess: onClose, onError })}
    />
  )
}
