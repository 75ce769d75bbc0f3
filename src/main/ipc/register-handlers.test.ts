import type { RequestContext, RequestRegistry } from '@desktop-shell'
import { describe, expect, it } from 'vitest'
import { z } from 'zod'
import { checked, type HandlerTable, withSender } from './handler-table'
import { registerIpcHandlers } from './register-handlers'

const context = { sender: 'a page' } as unknown as RequestContext

function serve(...tables: HandlerTable[]) {
  const listeners = new Map<string, Parameters<RequestRegistry['handle']>[1]>()
  registerIpcHandlers({ handle: (channel, listener) => listeners.set(channel, listener) }, tables)
  return (channel: string, ...args: unknown[]) => listeners.get(channel)?.(context, ...args)
}

describe('registering handlers', () => {
  it('refuses a name that stands in two tables', () => {
    expect(() => serve({ ping: () => 1 }, { ping: () => 2 })).toThrow('"ping" has two handlers')
  })

  it("passes a page's arguments only through their schemas", () => {
    const request = serve({
      plain: (database = 'the workspace') => database,
      double: checked([z.number()], number => number * 2),
      zoom: withSender([z.number()], ({ sender }, factor) => [sender, factor]),
    })
    expect(request('plain', 'injected')).toBe('the workspace')
    expect(request('double', 2)).toBe(4)
    expect(request('zoom', 2)).toEqual(['a page', 2])
    expect(() => request('zoom', 'banana')).toThrow(/expected number/)
  })

  it('does not compile with a handler that takes unchecked arguments', () => {
    // @ts-expect-error: `id` has no schema
    serve({ getThing: (id: number) => id })
  })
})
