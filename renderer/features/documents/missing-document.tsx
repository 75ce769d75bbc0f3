import { useDeletedItems } from '@pages/foundation/data/trash/use-trash'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { MissingPage } from '@pages/workspace/page-frame/missing-page'
import { useDiscardTyping } from '@pages/workspace/typing/use-discard-typing'
import { entityPath } from '@shared/content/entity-path'
import { isNotFoundError } from '@shared/utils/not-found'
import { type DeletedDocument, deletedMessages, RestoreButton } from './deleted-notice'

/**
 * Whether the record that a page has is not the requested document: the cache keeps documents that were trashed
 * since, and after a restore the id in an old tab may be that of another project.
 */
export function useIsGone(
  record: { readonly project_id: number } | null | undefined,
  error: Error | null,
): boolean {
  const projectId = useOpenProjectId()
  if (record === null || isNotFoundError(error)) return true
  return record !== undefined && record.project_id !== projectId
}

type Props = DeletedDocument & {
  readonly error: Error | null
  /** The record that is cached nevertheless. */
  readonly record?: { readonly project_id: number } | null
}

/**
 * Shown instead of a deleted document, with a button to restore it from the trash. Other errors are thrown to the
 * pane's error boundary, which offers a retry.
 */
export function MissingDocument({ error, record, ...document }: Props) {
  const { t } = useTranslation()
  const { type, id } = document
  const projectId = useOpenProjectId()
  const { data: trash = [], isFetching } = useDeletedItems(projectId)
  useDiscardTyping(entityPath(type, id))
  if (error && !isNotFoundError(error)) throw error
  const isInTrash = trash.some(item => item.type === type && item.id === id)
  if (isInTrash) {
    return (
      <MissingPage title={t(deletedMessages[type])}>
        <RestoreButton {...document} />
      </MissingPage>
    )
  }
  if (isFetching) return null
  const isOfOtherBook = record && record.project_id !== projectId
  return <MissingPage title={isOfOtherBook ? undefined : t(`deleted.gone.${type}`)} />
}
