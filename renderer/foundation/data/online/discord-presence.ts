/*
 * Reads the Discord presence settings and changes them, keeping the cached copy equal to the last
 * answer without a further read.
 */
import type { PresenceSettings } from '@shared/online/discord-presence'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { toast } from '../../kit/popups/toast'
import { translate } from '../../texts/translate'
import { onlineKeys } from './online-keys'

export const useDiscordPresenceSettings = () =>
  useQuery({
    queryKey: onlineKeys.discordPresence(),
    queryFn: () => window.api.getDiscordPresenceSettings(),
  })

export function useUpdateDiscordPresenceSettings() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: async ({ enabled, ...sharing }: Partial<PresenceSettings>) => {
      // The switch has a call of its own and goes first, since the answer to the second call is
      // what gets cached. The test is for undefined, so `enabled: false` is sent too.
      if (enabled !== undefined) await window.api.setDiscordPresenceEnabled(enabled)
      return window.api.updateDiscordPresenceSettings(sharing)
    },
    onSuccess: settings => client.setQueryData(onlineKeys.discordPresence(), settings),
    onError: () => toast.error(translate('modules.appIntegrations.changeFailed')),
  })
}
