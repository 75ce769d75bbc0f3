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

/** Asks the file host. Without it, the answer has `ok` false and the installed packs. */
export const useAvailableLanguages = () =>
  useQuery({
    queryKey: onlineKeys.availableLanguages(),
    queryFn: () => window.api.listAvailableCommunityLanguages(),
  })

export function useLanguagePackChange<Result>(change: () => Promise<Result>) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: change,
    onSuccess: () => void refreshAfter(client, 'languagePacksChanged'),
  })
}
