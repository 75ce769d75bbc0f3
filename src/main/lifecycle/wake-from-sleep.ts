const CHECK_INTERVAL_MS = 5_000
const SLEEP_GAP_MS = 30_000

/** The shell has no resume event. Timers stand still during sleep, so the wall clock seems to jump. */
export function onWakeFromSleep(listener: () => void): void {
  let lastCheck = Date.now()
  setInterval(() => {
    const gap = Date.now() - lastCheck
    lastCheck += gap
    if (gap > SLEEP_GAP_MS) listener()
  }, CHECK_INTERVAL_MS).unref()
}
