import { SYNC_POLL_MS, SYNC_PULL_POLL_MS, SYNC_WATCH_DEBOUNCE_MS } from '../common/constants'
import type { SyncFolderListener } from './watch-sync-folder'

const PRESENCE_DEBOUNCE_MS = 500

export type PullTriggerOptions = {
  readonly isEnabled: () => boolean
  readonly watch: (listener: SyncFolderListener) => (() => void) | null
  /** Another computer's files changed, and have been quiet for a moment. */
  readonly onFolderChange: () => void
  readonly onPresenceChange: () => void
  /** For folders whose changes no watch reports. */
  readonly onPoll: () => void
  readonly onTick: () => void
}

function debounced(action: () => void, milliseconds: number) {
  let timer: NodeJS.Timeout | undefined
  const cancel = () => clearTimeout(timer)
  const trigger = () => {
    cancel()
    timer = setTimeout(action, milliseconds).unref()
  }
  return { trigger, cancel }
}

/** The puller's timers and its folder watch. None keeps the process alive. */
export function createPullTriggers(options: PullTriggerOptions) {
  const folderChange = debounced(options.onFolderChange, SYNC_WATCH_DEBOUNCE_MS)
  const presenceChange = debounced(options.onPresenceChange, PRESENCE_DEBOUNCE_MS)
  let intervals: NodeJS.Timeout[] = []
  let stopWatch: (() => void) | null = null

  /** Returns whether a watch began. */
  function ensureWatch(): boolean {
    if (stopWatch || intervals.length === 0 || !options.isEnabled()) return false
    stopWatch = options.watch({
      onChange: folderChange.trigger,
      onPresence: presenceChange.trigger,
      onLost: () => {
        stopWatch = null
      },
    })
    return stopWatch !== null
  }

  function endWatch(): void {
    stopWatch?.()
    stopWatch = null
  }

  function tick(): void {
    // What arrived while nothing watched would else wait for the slow poll.
    if (ensureWatch()) folderChange.trigger()
    options.onTick()
  }

  return {
    start(): void {
      if (intervals.length > 0) return
      intervals = [
        setInterval(options.onPoll, SYNC_PULL_POLL_MS).unref(),
        setInterval(tick, SYNC_POLL_MS).unref(),
      ]
      ensureWatch()
    },
    stop(): void {
      for (const interval of intervals.splice(0)) clearInterval(interval)
      folderChange.cancel()
      presenceChange.cancel()
      endWatch()
    },
    /** After sleep, or when the folder or the workspace is another one. */
    watchAnew(): void {
      endWatch()
      ensureWatch()
    },
  }
}
