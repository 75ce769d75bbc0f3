/**
 * Keeps the newest 16 positions with their times and fits a weighted line through them when asked
 * for a velocity. Samples are expected in order of time, on the same clock as `now`.
 */
const WINDOW_MS = 100
const STALE_MS = 40
const WEIGHT_FADE_MS = 150
const MAX_SAMPLES = 16

/** Estimates px/ms as the slope of a least-squares line that favours recent samples. */
export function createVelocityTracker() {
  let samples: { readonly time: number; readonly position: number }[] = []
  return {
    push(time: number, position: number) {
      samples = [...samples.slice(1 - MAX_SAMPLES), { time, position }]
    },
    reset() {
      samples = []
    },
    get(now: number): number {
      const newest = samples.at(-1)
      if (!newest || samples.length < 2 || now - newest.time > STALE_MS) return 0
      let [sw, st, sy, stt, sty] = [0, 0, 0, 0, 0]
      for (const [index, { time, position }] of samples.entries()) {
        const age = now - time
        // The two newest samples stay whatever their age, since a slope needs two points.
        if (age > WINDOW_MS && index < samples.length - 2) continue
        const weight = (1 - Math.min(1, age / WEIGHT_FADE_MS)) ** 2 + 1e-6
        const y = position - newest.position
        sw += weight
        st -= weight * age
        sy += weight * y
        stt += weight * age * age
        sty -= weight * age * y
      }
      // This is about 0 when the samples share one time, and no slope exists.
      const denominator = sw * stt - st * st
      return denominator <= 1e-9 ? 0 : (sw * sty - st * sy) / denominator
    },
  }
}
