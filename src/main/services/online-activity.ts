/** What the program may be fetching, in the order in which the connection indicator names it. */
export const onlineActivityKinds = [
  'account',
  'update-check',
  'update-download',
  'update-count',
  'music',
  'language',
  'link-preview',
] as const

export type OnlineActivityKind = (typeof onlineActivityKinds)[number]

type Listener = (active: readonly OnlineActivityKind[]) => void

/** Counts requests in flight. Listeners hear of it only when a kind begins or ends. */
export function createOnlineActivity() {
  const counts = new Map<OnlineActivityKind, number>()
  const listeners = new Set<Listener>()

  const current = () => onlineActivityKinds.filter(kind => counts.has(kind))

  const change = (kind: OnlineActivityKind, difference: 1 | -1) => {
    const before = counts.get(kind) ?? 0
    const after = before + difference
    if (after > 0) counts.set(kind, after)
    else counts.delete(kind)
    if (before > 0 && after > 0) return
    const active = current()
    for (const listener of listeners) listener(active)
  }

  return {
    current,
    async track<Result>(kind: OnlineActivityKind, request: () => Promise<Result>): Promise<Result> {
      change(kind, 1)
      try {
        return await request()
      } finally {
        change(kind, -1)
      }
    },
    subscribe(listener: Listener): () => void {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
  }
}

export const onlineActivity = createOnlineActivity()
