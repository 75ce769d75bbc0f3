/*
 * Keeps the online status in one cache entry and runs the account actions that change it. The
 * actions pass through `runOnlineAction`, which stores the returned status and turns a rejected
 * call into an error code. Callers therefore look at the resolved value instead of catching
 * errors.
 */
import type { OnlineResult, OnlineStatus } from '@shared/online/online-status'
import { type QueryClient, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { toast } from '../../kit/popups/toast'
import { translate } from '../../texts/translate'
import { onlineKeys } from './online-keys'

export const useOnlineStatus = () =>
  useQuery({ queryKey: onlineKeys.onlineStatus(), queryFn: () => window.api.getOnlineStatus() })

/** Caches the status that an action returns, also when it failed, and gives its error code. */
async function runOnlineAction(client: QueryClient, action: () => Promise<OnlineResult>) {
  // A rejected call brings no status, so the cached one stays and the code is 'unavailable'.
  const result = await action().catch(() => null)
  if (!result) return 'unavailable'
  client.setQueryData(onlineKeys.onlineStatus(), result.status)
  return result.error
}

export function useSetOnlineEnabled() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (enabled: boolean) =>
      runOnlineAction(client, () => window.api.setOnlineEnabled(enabled)),
  })
}

/** Before a username is connected, the choice is kept until then. */
export async function setWorldPagePublic(client: QueryClient, isPublic: boolean): Promise<void> {
  const status = client.getQueryData<OnlineStatus>(onlineKeys.onlineStatus())
  // Read before the call, because the action replaces the cached status.
  const isConnected = Boolean(status?.connection)
  // Marks the page as unsent while the call runs. The returned status then replaces the mark; if
  // the call rejects, the mark stays.
  client.setQueryData(
    onlineKeys.onlineStatus(),
    status && { ...status, profileUnsent: isConnected },
  )
  const error = await runOnlineAction(client, () => window.api.setWorldPagePublic(isPublic))
  // Without a connection nothing was to be sent yet, and a cancelled action needs no message.
  if (isConnected && error && error !== 'cancelled')
    toast.error(translate('profile.errors.syncFailed'))
}

/** Each action resolves with its error code, or with nothing. Every caller has its own `pending`. */
export function useOnlineAccount() {
  const client = useQueryClient()
  const { isPending, mutateAsync: run } = useMutation({
    // The action itself is the mutation's input, so one mutation and one `pending` serve all the
    // methods below.
    mutationFn: (action: () => Promise<OnlineResult>) => runOnlineAction(client, action),
    gcTime: 0,
  })
  return {
    pending: isPending,
    requestCode: (email: string) => run(() => window.api.requestOnlineCode(email)),
    verifyCode: async (code: string) => {
      const error = await run(() => window.api.verifyOnlineCode(code))
      // Sends what was held back until the account was connected. It isn't awaited, so the caller
      // gets the result of the code at once, though `pending` stays true until the sending ends.
      if (!error) void run(() => window.api.sendUnsentWorldPage())
      return error
    },
    check: () => run(() => window.api.checkOnlineConnection()),
    signOut: () => run(() => window.api.signOutOnline()),
    reserve: () => run(() => window.api.reserveOnlineUsername()),
  }
}
