/** Text of a writer who never pauses is saved after this time. */
export const LONGEST_UNSAVED_MS = 5_000

/** Saves after a pause in the changes, or after `LONGEST_UNSAVED_MS` without one. */
export class SaveTimer {
  private timer: ReturnType<typeof setTimeout> | undefined
  private waiting: { readonly since: number; readonly pauseMs: number } | undefined

  constructor(private readonly save: () => unknown) {}

  /** Called on every change. A change with a longer pause does not delay earlier ones. */
  restart(pauseMs: number): void {
    // Not `Date.now`: the system's clock may be set back meanwhile.
    const now = performance.now()
    const { since, pauseMs: shortest } = this.waiting ?? { since: now, pauseMs }
    if (pauseMs > shortest) return
    this.waiting = { since, pauseMs }
    clearTimeout(this.timer)
    this.timer = setTimeout(this.fire, Math.min(pauseMs, since + LONGEST_UNSAVED_MS - now))
  }

  stop(): void {
    clearTimeout(this.timer)
    this.waiting = undefined
  }

  private readonly fire = (): void => {
    this.stop()
    this.save()
  }
}
