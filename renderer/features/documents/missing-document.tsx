import { useDeletedItems } from '@pages/foundation/data/trash/use-trash'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { MissingPage } from '@pages/workspace/page-frame/missing-page'
import { useDiscardTyping } from '@pages/workspace/typing/use-discard-typing'
import { entityPath } from '@shared/content/entity-path'
import { isNotFoundError } from '@shared/utils/not-found'
import { type DeletedDocument, deletedMessages, RestoreButton } from './deleted-notice'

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

type Props = DeletedDocument & {
  readonly error: Error | null
  /** What the page has all the same. */
  readonly record?: { readonly project_id: number } | null
}

/**
 * In place of a document that is gone: from the trash it can come back. Any other failure goes to the
 * pane, which offers another try.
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
