/*
 * Lists the custom themes and creates, updates or deletes them. The three writes share
 * `useThemeMutation`, which refreshes the list after a success. The cached list doesn't go stale
 * with time, so it depends on that refresh to show a change.
 */
import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import type { WindowApi } from '../window-api'
import { preferenceKeys } from './preference-keys'

/**
 * Taken from the API's own parameter, so the two can't drift apart.
 */
type ThemeInput = Parameters<WindowApi['createCustomTheme']>[0]

export const customThemesQueryOptions = queryOptions({
  queryKey: preferenceKeys.customThemes(),
  queryFn: () => window.api.listCustomThemes(),
  staleTime: Number.POSITIVE_INFINITY,
})

export const useCustomThemes = () => useQuery(customThemesQueryOptions)

export const useCreateCustomTheme = () =>
  useThemeMutation((theme: ThemeInput) => window.api.createCustomTheme(theme))

/**
 * The id is split off, because the API takes it as a separate argument from the theme's fields.
 */
export const useUpdateCustomTheme = () =>
  useThemeMutation(({ id, ...theme }: ThemeInput & { readonly id: number }) =>
    window.api.updateCustomTheme(id, theme),
  )

export const useDeleteCustomTheme = () =>
  useThemeMutation((id: number) => window.api.deleteCustomTheme(id))

/** Resolves once the list is refetched, so that a new theme has its styles before it is selected. */
function useThemeMutation<Input, Answer>(mutationFn: (input: Input) => Promise<Answer>) {
  const client = useQueryClient()
  return useMutation({ mutationFn, onSuccess: () => refreshAfter(client, 'customThemesChanged') })
}
