/*
 * Stores a new order for the active or the archived books and shows it before the answer arrives.
 * The cached list is kept as `before`, so that a failure can put it back, and the library is
 * refreshed after success and failure alike.
 */
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { projectKeys } from '@pages/foundation/data/projects/project-keys'
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import { useMutation, useQueryClient } from '@tanstack/react-query'

type NewOrder = { readonly projectIds: readonly number[]; readonly archived: boolean }
type Listed = { readonly id: number }

const listKey = ({ archived }: NewOrder) =>
  archived ? projectKeys.archivedProjects() : projectKeys.projects()

/** Puts the books of one list into another order. */
export function useReorderProjects() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: ({ projectIds, archived }: NewOrder) =>
      window.api.reorderProjects(projectIds, archived),
    onMutate: async order => {
      const queryKey = listKey(order)
      // A fetch still running could otherwise overwrite the new order with the old one.
      await client.cancelQueries({ queryKey, exact: true })
      const before = client.getQueryData<readonly Listed[]>(queryKey)
      const byId = new Map(before?.map(project => [project.id, project]))
      const after = order.projectIds
        .map(id => byId.get(id))
        .filter(project => project !== undefined)
      // Shown only if the order accounts for the whole list: with three cached books and two ids,
      // the cache stays as it is, so no book vanishes, but the request is still sent.
      if (before && after.length === before.length) client.setQueryData(queryKey, after)
      return { before }
    },
    onError: (_error, order, context) => {
      if (context?.before) client.setQueryData(listKey(order), context.before)
      toast.error(translate('overview.library.saveError'))
    },
    onSettled: () => refreshAfter(client, 'libraryBooksChanged'),
  })
}
