import { type ProjectChanges, useUpdateProject } from '@pages/foundation/data/projects/projects'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'

/** Stores fields of a book, and says so when that fails. */
export function useChangeBook(id: number) {
  const { t } = useTranslation()
  const { mutateAsync } = useUpdateProject()
  return (fields: Omit<ProjectChanges, 'id'>) =>
    attempt(() => mutateAsync({ id, ...fields }), t('overview.library.saveError'))
}
