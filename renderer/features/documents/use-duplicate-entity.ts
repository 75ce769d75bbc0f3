/*
 * Copies a document and opens the copy. `mutate` starts the work, which waits for the pending text
 * to be stored, has the copy made, refreshes the cached data and then navigates. A failed store or
 * copy ends in a toast with the error's message.
 */
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { entityPath } from '@shared/content/entity-path'
import type { DocumentKind } from '@shared/content/rich-content'
import { messageOf } from '@shared/utils/message-of'
import { useIsMutating, useMutation, useQueryClient } from '@tanstack/react-query'
import { whenDocumentStored } from './saves/document-saves'

/**
 * Shared by all uses of the hook, so the client can count copies started from anywhere.
 */
const mutationKey = ['duplicateEntity']

/** Copies a segment or concept and opens the copy. One copy is made at a time in the whole page. */
export function useDuplicateEntity(type: DocumentKind, id: number) {
  const client = useQueryClient()
  const goTo = useGoTo()
  const projectId = useOpenProjectId()
  const isDuplicating = useIsMutating({ mutationKey }) > 0
  const pathOf = (copy: { readonly id: number }) => entityPath(type, copy.id)
  const duplicate = async () => {
    const stored = await whenDocumentStored(projectId, { type, id })
    if (stored !== 'saved') throw new Error('The copy would lack what was typed last')
    return type === 'segment' ? window.api.duplicateSegment(id) : window.api.duplicateConcept(id)
  }
  const mutation = useMutation({
    mutationKey,
    mutationFn: () => typeMeanwhile(duplicate, { into: copy => ({ path: pathOf(copy) }) }),
    onSuccess: async copy => {
      // Awaited before navigating, so the refresh is done by the time the copy opens.
      await refreshAfter(client, 'documentDuplicated')
      await goTo(pathOf(copy))
    },
    onError: error =>
      void toast.error(translate('sidebar.items.duplicateError'), {
        description: messageOf(error),
      }),
  })
  // Asks the client at the moment of the call, because `isDuplicating` dates from the last render
  // and would let a quick second click through.
  const mutate = () => {
    if (client.isMutating({ mutationKey }) === 0) mutation.mutate()
  }
  // `mutate` comes after the spread so that it replaces the unguarded one.
  return { ...mutation, mutate, isDuplicating }
}
