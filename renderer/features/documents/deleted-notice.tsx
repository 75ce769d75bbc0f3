import { Button } from '@pages/foundation/kit/button'
import { retryEditorSave } from '@pages/foundation/saves/save-registry'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { clsx } from 'clsx'
import { useTrashActions } from '../trash/trash-actions'

export type DeletedDocument = {
  readonly type: 'concept' | 'folder' | 'segment'
  readonly id: number
  /** Where the text is saved that was typed last. */
  readonly saveKey?: string
}

export const deletedMessages = {
  concept: 'concept.deletedNotice.message',
  folder: 'deleted.notice.folder',
  segment: 'deleted.notice.segment',
} as const

type NoticeProps = DeletedDocument & { readonly className?: string }

/** Above the text of something in the trash. */
export function DeletedNotice({ className, ...document }: NoticeProps) {
  const { t } = useTranslation()
  return (
    <div
      role="status"
      className={clsx(
        'flex items-center justify-between gap-4 rounded-md bg-muted py-2 ps-4 pe-2',
        className,
      )}
    >
      {t(deletedMessages[document.type])}
      <RestoreButton {...document} />
    </div>
  )
}

/** What could not be saved while the document lay in the trash is saved as soon as it is restored. */
export function RestoreButton({ type, id, saveKey }: DeletedDocument) {
  const { t } = useTranslation()
  const { restoreOne, isRestoring } = useTrashActions(useOpenProjectId())
  const restore = async () => {
    if ((await restoreOne({ type, id })) && saveKey) retryEditorSave(saveKey)
  }
  return (
    <Button variant="outline" size="sm" disabled={isRestoring} onClick={restore}>
      {t('common.restore')}
    </Button>
  )
}
