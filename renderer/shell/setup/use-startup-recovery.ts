import { workspaceKeys } from '@pages/foundation/data/workspace/workspace-keys'
import { useQuery } from '@tanstack/react-query'

export type StartupRecovery = NonNullable<Awaited<ReturnType<typeof getStartupRecovery>>>

async function getStartupRecovery() {
  const message = await window.api.getStartupRecoveryMessage()
  return message && { message, reason: await window.api.getStartupRecoveryReason() }
}

/** Why the workspace could not be opened; null on the first run. */
export const useStartupRecovery = () =>
  useQuery({
    queryKey: workspaceKeys.startupRecovery(),
    queryFn: getStartupRecovery,
    retry: false,
  })
