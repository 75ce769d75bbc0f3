import { Button } from '@pages/foundation/kit/button'
import { retryEditorSave } from '@pages/foundation/saves/save-registry'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { clsx } from 'clsx'
import { useTrashActions } from '../trash/trash-actions'

type Props = {
  readonly type: 'concept' | 'folder' | 'segment'
  readonly id: number
  /** Where the text is saved that was typed last. */
  readonly saveKey?: string
  readonly className?: string
}

const messages = {
  concept: 'concept.deletedNotice.message',
  folder: 'deleted.notice.folder',
  segment: 'deleted.notice.segment',
} as const

/** On the page of something in the trash. What could not be saved there is saved as soon as it is restored. */
export function DeletedNotice({ type, id, saveKey, className }: Props) {
  const { t } = useTranslation()
  const { restoreOne, isRestoring } = useTrashActions(useOpenProjectId())
  const restore = async () => {
    if ((await restoreOne({ type, id })) && saveKey) retryEditorSave(saveKey)
  }
  return (
    <div
      role="status"
      className={clsx(
        'flex items-center justify-between gap-4 rounded-md bg-muted py-2 ps-4 pe-2',
        className,
      )}
    >
      {t(messages[type])}
      <Button variant="outline" size="sm" disabled={isRestoring} onClick={restore}>
        {t('common.restore')}
      </Button>
    </div>
  )
}
