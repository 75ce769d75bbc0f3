/*
 * Tells the writer that the concept is in the trash and offers to restore it, then has the editor
 * save registry retry the save under saveKey.
 */
import type { ConceptRecord } from '@pages/foundation/data/documents/entity-records'
import { useRestoreDeletedItems } from '@pages/foundation/data/trash/use-trash'
import { Button } from '@pages/foundation/kit/button'
import { attempt } from '@pages/foundation/kit/report-failure'
import { retryEditorSave } from '@pages/foundation/saves/save-registry'
import { useTranslation } from '@pages/foundation/texts/translate'

type Props = { readonly concept: ConceptRecord; readonly saveKey: string }

/** Above a concept in the trash. What was typed meanwhile is saved as soon as it is restored. */
export function ConceptDeletedNotice({ concept, saveKey }: Props) {
  const { t } = useTranslation()
  const { mutateAsync, isPending } = useRestoreDeletedItems(concept.project_id)
  // The order matters: the save is retried only once the restore has succeeded. If attempt reports
  // no success, nothing is retried, and the button can be pressed again as soon as the mutation is
  // no longer pending.
  const restore = async () => {
    if (await attempt(() => mutateAsync([{ type: 'concept', id: concept.id }])))
      retryEditorSave(saveKey)
  }
  return (
    <div
      role="status"
      className="document-notice flex items-center justify-between gap-4 rounded-md bg-muted py-2 ps-4 pe-2"
    >
      {t('concept.deletedNotice.message')}
      <Button variant="outline" size="sm" disabled={isPending} onClick={restore}>
        {t('common.restore')}
      </Button>
    </div>
  )
}
