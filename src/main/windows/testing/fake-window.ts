/*
 * Stands in for a shell window in tests. Three separate emitters carry the window's events, its
 * page's events and the page's messages, so one name used in two of them doesn't mix. A close runs
 * its listeners synchronously and then counts the window as closed unless one of them called hold;
 * a hold that comes later has no effect on that close.
 */
import type { Page, ShellWindow } from '@desktop-shell'
import { EDITOR_SAVE_FLUSH_REQUEST_CHANNEL } from '@shared/bridge/page-events'

type Listener = (event: never) => void

function createEmitter() {
  const listeners = new Map<string, Set<Listener>>()
  const listenersOf = (name: string) => {
    const known = listeners.get(name) ?? new Set()
    listeners.set(name, known)
    return known
  }
  return {
    on: (name: string, listener: Listener) => {
      listenersOf(name).add(listener)
      return () => listenersOf(name).delete(listener)
    },
    emit: (name: string, ...values: unknown[]) => {
      // Runs over a copy, so a listener that adds or removes listeners doesn't change the round
      // under way.
      for (const listener of [...listenersOf(name)]) Reflect.apply(listener, null, values)
    },
  }
}

/** A window without a browser: what is asked of its page is listed, and the test answers. */
export function createFakeWindow() {
  const events = createEmitter()
  const ofPage = createEmitter()
  const messages = createEmitter()
  const flushRequests: number[] = []
  let isClosed = false

  const page: Partial<Page> = {
    isDestroyed: false,
    isCrashed: false,
    on: ofPage.on as Page['on'],
    onMessage: (channel, listener) => messages.on(channel, listener as Listener),
    send: (channel, id) => {
      if (channel === EDITOR_SAVE_FLUSH_REQUEST_CHANNEL) flushRequests.push(id as number)
    },
  }
  const close = () => {
    let isHeld = false
    events.emit('close', {
      hold: () => {
        isHeld = true
      },
    })
    // Once closed it stays closed, even if a later close is held.
    isClosed ||= !isHeld
  }
  const window: Partial<ShellWindow> = {
    page: page as Page,
    isDestroyed: false,
    on: events.on as ShellWindow['on'],
    close,
  }
  return {
    window: window as ShellWindow,
    flushRequests,
    answer: messages.emit,
    emitOfPage: ofPage.emit,
    get isClosed() {
      return isClosed
    },
  }
}
