import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import type { LibraryProject } from '@pages/foundation/data/library/project-lists'
import { projectKeys } from '@pages/foundation/data/projects/project-keys'
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import { type QueryClient, useMutation, useQueryClient } from '@tanstack/react-query'

export type ChangeList = (projects: readonly LibraryProject[]) => readonly LibraryProject[]

export function changeActiveList(client: QueryClient, change: ChangeList) {
  const queryKey = projectKeys.projects()
  client.setQueryData<readonly LibraryProject[]>(queryKey, projects => projects && change(projects))
  return client.getQueryData<readonly LibraryProject[]>(queryKey) ?? []
}

type ListChange<Request> = {
  /** Changes of one kind are counted: only the last one to end refetches the library. */
  readonly kind: string
  readonly expected: (request: Request) => ChangeList
  readonly send: (request: Request) => Promise<unknown>
}

/** A change of the library that is seen at once, also while earlier ones are still under way. */
export function useListChange<Request>({ kind, expected, send }: ListChange<Request>) {
  const client = useQueryClient()
  const mutationKey = ['library', kind]
  const { mutate, isPending } = useMutation({
    mutationKey,
    mutationFn: send,
    onMutate: async (request: Request) => {
      // a running refetch would bring back the list from before the change
      await client.cancelQueries({ queryKey: projectKeys.projects(), exact: true })
      changeActiveList(client, expected(request))
    },
    onError: () => void toast.error(translate('overview.library.saveError')),
    onSettled: () => {
      if (client.isMutating({ mutationKey }) === 1)
        return refreshAfter(client, 'libraryBooksChanged')
    },
  })
  const start = (request: Request) => {
    const shown = changeActiveList(client, expected(request))
    mutate(request)
    return shown
  }
  return { start, isPending }
}
