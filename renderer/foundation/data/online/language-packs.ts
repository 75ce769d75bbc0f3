import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import type { WindowApi } from '../window-api'
import { onlineKeys } from './online-keys'

export type LanguageItem = Awaited<
  ReturnType<WindowApi['listAvailableCommunityLanguages']>
>['languages'][number]

export const useInstalledLanguages = () =>
  useQuery({
    queryKey: onlineKeys.installedLanguages(),
    queryFn: () => window.api.listInstalledCommunityLanguages(),
  })

/**
 * Requests the list from the file host, and therefore only after `refetch`. If the host can't be reached, `ok` is
 * false and the installed packs are returned.
 */
export const useAvailableLanguages = () =>
  useQuery({
    queryKey: onlineKeys.availableLanguages(),
    queryFn: () => window.api.listAvailableCommunityLanguages(),
    enabled: ({ state }) => state.data !== undefined,
    staleTime: Number.POSITIVE_INFINITY,
  })

/** An installed pack as `useAvailableLanguages` lists it without the host. */
export const toLanguageItem = ({
  locale,
  name,
  nativeName,
  version,
}: Pick<LanguageItem, 'locale' | 'name' | 'nativeName' | 'version'>): LanguageItem => ({
  locale,
  name,
  nativeName,
  version,
  installedVersion: version,
  completionPercent: null,
  downloadUrl: null,
  installed: true,
  updateAvailable: false,
  status: 'installed',
})

export function useLanguagePackChange<Result>(change: () => Promise<Result>) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: change,
    onSuccess: () => void refreshAfter(client, 'languagePacksChanged'),
  })
}
