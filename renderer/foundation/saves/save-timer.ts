/** Text of a writer who never pauses is saved after this time. */
export const LONGEST_UNSAVED_MS = 15_000

/** Saves after a pause in the changes, or after `LONGEST_UNSAVED_MS` without one. */
export class SaveTimer {
  private timer: ReturnType<typeof setTimeout> | undefined
  private waitingSince: number | undefined

  constructor(private readonly save: () => unknown) {}

  /** Called on every change. */
  restart(pauseMs: number): void {
    clearTimeout(this.timer)
    // Not `Date.now`: the system's clock may be set back meanwhile.
    this.waitingSince ??= performance.now()
    const longest = this.waitingSince + LONGEST_UNSAVED_MS - performance.now()
    this.timer = setTimeout(this.fire, Math.min(pauseMs, longest))
  }

  stop(): void {
    clearTimeout(this.timer)
    this.waitingSince = undefined
  }

  private readonly fire = (): void => {
    this.stop()
    this.save()
  }
}
