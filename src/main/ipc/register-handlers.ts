import type { RequestRegistry } from '@desktop-shell'
import { callHandler, type HandlerTable } from './handler-table'

/** Serves every entry of the tables on the channel of its name. A name may stand only once. */
export function registerIpcHandlers(
  registry: RequestRegistry,
  tables: readonly HandlerTable[],
): void {
  const served = new Set<string>()
  for (const [channel, handler] of tables.flatMap(table => Object.entries(table))) {
    if (served.has(channel)) throw new Error(`The request "${channel}" has two handlers`)
    served.add(channel)
    registry.handle(channel, (context, ...args) => callHandler(handler, context, args))
  }
}
