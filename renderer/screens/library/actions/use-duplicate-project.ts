import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { toast } from '@pages/foundation/kit/popups/toast'
import { waitForEditorSaves } from '@pages/foundation/saves/wait-for-saves'
import { useTranslation } from '@pages/foundation/texts/translate'
import { messageOf } from '@shared/utils/message-of'
import { useIsMutating, useMutation, useQueryClient } from '@tanstack/react-query'

const mutationKey = ['duplicateProject']

/** Copies a book with all its pictures, one at a time wherever it was asked for. */
export function useDuplicateProject() {
  const client = useQueryClient()
  const { t } = useTranslation()
  const { mutate } = useMutation({
    mutationKey,
    mutationFn: async (projectId: number) => {
      // a page of the book may be open in the other pane
      await waitForEditorSaves()
      return window.api.duplicateProject(projectId)
    },
    onSuccess: () => refreshAfter(client, 'libraryBooksChanged'),
    onError: error =>
      void toast.error(t('projectCard.duplicateError'), { description: messageOf(error) }),
  })
  return { duplicate: mutate, isDuplicating: useIsMutating({ mutationKey }) > 0 }
}
