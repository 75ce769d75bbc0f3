import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { isNotFoundError } from '@shared/utils/not-found'

/**
 * Whether a page must not show the record it has: the cache keeps one that was trashed since, and
 * after a restore the id in an old tab may name a record of another book.
 */
export function useIsGone(
  record: { readonly project_id: number } | null | undefined,
  error: Error | null,
): boolean {
  const projectId = useOpenProjectId()
  if (record === null || isNotFoundError(error)) return true
  return record !== undefined && record.project_id !== projectId
}

/** In place of a document that is gone. Any other failure goes to the pane, which offers another try. */
export function MissingDocument({ error }: { readonly error: Error | null }) {
  const { t } = useTranslation()
  if (error && !isNotFoundError(error)) throw error
  return <p className="p-8 text-muted-foreground">{t('navigation.pageNotFound')}</p>
}
