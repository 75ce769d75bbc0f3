/*
 * Lists the custom fonts and adds or removes them through the main process. The query options are
 * exported apart from the hook, so the list can also be read outside a component.
 */
import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import { preferenceKeys } from './preference-keys'

export const customFontsQueryOptions = queryOptions({
  queryKey: preferenceKeys.customFonts(),
  queryFn: () => window.api.listCustomFonts(),
  // only the two mutations below change it
  staleTime: Number.POSITIVE_INFINITY,
})

export const useCustomFonts = () => useQuery(customFontsQueryOptions)

/** The main process asks the writer for the files. */
export function useAddCustomFonts() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: () => window.api.addCustomFontsFromDialog(),
    // The promise is returned, so the mutation stays pending until the refresh is done. The same
    // holds for removal.
    onSuccess: () => refreshAfter(client, 'customFontsChanged'),
  })
}

export function useRemoveCustomFont() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (id: string) => window.api.removeCustomFont(id),
    onSuccess: () => refreshAfter(client, 'customFontsChanged'),
  })
}
