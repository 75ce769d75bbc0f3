import type { MainProcess } from '@desktop-shell/page'

type Forwarder = (...args: unknown[]) => Promise<unknown>

/** One member a request channel, each passing its arguments on as they are. */
export function createIpcClient({ channels, request }: MainProcess): Record<string, Forwarder> {
  return Object.fromEntries(
    channels.map(channel => [channel, (...args: unknown[]) => request(channel, args)]),
  )
}
