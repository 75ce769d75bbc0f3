/*
 * Runs a write to one part of a project's calendar through React Query, with an optional
 * optimistic edit of that part's cached list. Part and project give the cache key, from which the
 * mutation key and its scope are built. Before the write the cached list is kept and replaced, a
 * failure puts the kept list back, and the last pending write refreshes what has become stale. The
 * row helpers at the end return new arrays, as the optimistic step needs: the kept list must stay
 * unchanged.
 */
import { toColumns } from '@shared/calendar/request-fields'
import { putFirst } from '@shared/utils/put-first'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { toast } from '../../kit/popups/toast'
import type { PlainTextKey } from '../../texts/text-keys'
import { translate } from '../../texts/translate'
import { refreshAfter } from '../changes/refresh-after'
import { type CalendarPart, calendarKeys } from './calendar-keys'

export type CachedRow = { readonly id: number }

type Options<Variables> = {
  /** The cached list as it will be once the write has succeeded. */
  readonly optimistic?: (rows: readonly CachedRow[], variables: Variables) => readonly CachedRow[]
  readonly failure?: PlainTextKey
}

/** A write to one part of a calendar. A failure is reported, and the cached list restored. */
export function useCalendarMutation<Variables, Result>(
  projectId: number,
  part: CalendarPart,
  write: (variables: Variables) => Promise<Result>,
  { optimistic, failure = 'timeSystem.editor.writeFailed' }: Options<NoInfer<Variables>> = {},
) {
  const client = useQueryClient()
  const queryKey = calendarKeys[part](projectId)
  // Joined, it is also the scope id. Mutations with one scope id run one after another, so two
  // writes to the same part of a project never overlap.
  const mutationKey = ['calendar', ...queryKey]
  return useMutation({
    mutationKey,
    scope: { id: mutationKey.join(':') },
    mutationFn: (variables: Variables) => write(variables),
    onMutate: async variables => {
      if (!optimistic) return undefined
      // A fetch still under way could otherwise finish after the optimistic edit and overwrite it
      // with the old rows.
      await client.cancelQueries({ queryKey })
      const previous = client.getQueryData<readonly CachedRow[]>(queryKey)
      // A list that was never loaded stays absent, and onError then has nothing to restore.
      if (previous) client.setQueryData(queryKey, optimistic(previous, variables))
      return previous
    },
    onError: (error, _variables, previous) => {
      if (previous) client.setQueryData(queryKey, previous)
      toast.error(translate(failure), { description: error.message })
    },
    // Only the last of several writes refreshes, or the list would show values that are already outdated.
    onSettled: () => {
      // This mutation still counts as pending while onSettled runs, so 1 means that no other write
      // to this part is running or queued.
      const isLast = client.isMutating({ mutationKey }) === 1
      if (isLast) void refreshAfter(client, 'calendarPartChanged', { projectId, part })
    },
  })
}

export const changeRow = (rows: readonly CachedRow[], changes: CachedRow) =>
  rows.map(row => (row.id === changes.id ? { ...row, ...toColumns(changes) } : row))

export const removeRow = (rows: readonly CachedRow[], id: number) =>
  rows.filter(row => row.id !== id)

/**
 * Positions are numbered anew from 1 in the resulting order: the row at index 0 gets position 1,
 * whatever it held before.
 */
export const reorderRows = (rows: readonly CachedRow[], ids: readonly number[]) =>
  putFirst(rows, ids, row => row.id).map((row, index) => ({ ...row, position: index + 1 }))
