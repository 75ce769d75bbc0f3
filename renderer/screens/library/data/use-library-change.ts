import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMutation, useQueryClient } from '@tanstack/react-query'

type LibraryChangeOptions = {
  /** Pictures that hung from a shelf may hang from another one now. */
  readonly movesCanvasImages?: boolean
}

/** A change of shelves or series, which is shown once it is stored. */
export function useLibraryChange<Request, Answer>(
  send: (request: Request) => Promise<Answer>,
  { movesCanvasImages = false }: LibraryChangeOptions = {},
) {
  const client = useQueryClient()
  const { t } = useTranslation()
  return useMutation({
    mutationFn: send,
    onError: () => {
      toast.error(t('overview.library.saveError'))
    },
    onSettled: () => refreshAfter(client, 'shelvesChanged', { movesCanvasImages }),
  })
}
