import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { toast } from '@pages/foundation/kit/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useIsMutating, useMutation, useQueryClient } from '@tanstack/react-query'

const mutationKey = ['duplicateProject']

/** Copies a book with all its pictures, one at a time wherever it was asked for. */
export function useDuplicateProject() {
  const client = useQueryClient()
  const { t } = useTranslation()
  const { mutate } = useMutation({
    mutationKey,
    mutationFn: (projectId: number) => window.api.duplicateProject(projectId),
    onSuccess: () => refreshAfter(client, 'libraryBooksChanged'),
    onError: () => {
      toast.error(t('projectCard.duplicateError'))
    },
  })
  return { duplicate: mutate, isDuplicating: useIsMutating({ mutationKey }) > 0 }
}
