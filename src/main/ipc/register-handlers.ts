import type { RequestRegistry } from '@desktop-shell'
import { type HandlerTable, isSenderAware } from './handler-table'

/** Serves every entry of a table on the channel of its name. */
export function registerIpcHandlers(registry: RequestRegistry, table: HandlerTable): void {
  for (const [channel, handler] of Object.entries(table)) {
    const wantsContext = isSenderAware(handler)
    registry.handle(channel, (context, ...args) =>
      handler(...(wantsContext ? [context, ...args] : args)),
    )
  }
}
