/**
 * A benchmark is the default export of `bench/NAME.bench.ts`. It says how many times longer our way
 * takes than the plainest way to do the same, measured in one run: ratios hold on any machine,
 * times do not.
 */
export type Benchmark = {
  /** The ratio that must not be passed. */
  readonly limit: number
  /** Limits of further figures of the measurement, by their names. */
  readonly otherLimits?: Readonly<Record<string, number>>
  readonly measure: () => Promise<Measurement>
}

export type Measurement = { readonly ratio: number } & Readonly<Record<string, number>>

type Rounds = {
  /** Waited for. What it answers, if a function, is called afterwards and does not count. */
  readonly subject: () => unknown
  readonly baseline: () => unknown
  readonly rounds: number
  /** Runs of each that do not count, so that caches and compiled code are ready. */
  readonly warmUps?: number
}

/** The two alternate, so that a busy moment of the machine slows both down. */
export async function compare({ subject, baseline, rounds, warmUps = 2 }: Rounds) {
  const ours: number[] = []
  const plain: number[] = []
  for (let round = -warmUps; round < rounds; round += 1) {
    const baselineTime = await timed(baseline)
    const subjectTime = await timed(subject)
    if (round < 0) continue
    plain.push(baselineTime)
    ours.push(subjectTime)
  }
  const subjectMs = median(ours)
  const baselineMs = median(plain)
  return { ratio: subjectMs / baselineMs, subjectMs, baselineMs } satisfies Measurement
}

export async function timed(work: () => unknown): Promise<number> {
  const start = performance.now()
  const cleanUp = await work()
  const time = performance.now() - start
  if (typeof cleanUp === 'function') await cleanUp()
  return time
}

export function median(values: readonly number[]): number {
  return percentile(values, 0.5)
}

/** The value that the given share of all values does not pass. */
export function percentile(values: readonly number[], share: number): number {
  const sorted = [...values].sort((a, b) => a - b)
  return sorted[Math.min(sorted.length - 1, Math.floor(sorted.length * share))] ?? Number.NaN
}
