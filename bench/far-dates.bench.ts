import { buildMonthGrid } from '@shared/calendar/month-grid'
import { earthCalendar } from '@shared/calendar/testing/calendars'
import { type Benchmark, compare } from './lib/compare'

/** One calendar takes microseconds, too little to time. */
const CALENDARS = 200

/** Every calendar is a new object, so nothing derived from it is cached yet. */
function showFirstYear(year: number, hasLeapRules: boolean) {
  for (let loaded = 0; loaded < CALENDARS; loaded++) {
    const calendar = earthCalendar(hasLeapRules ? {} : { monthLeapDays: [] })
    for (const month of calendar.months) {
      if (!buildMonthGrid(year + loaded, month.id, calendar)) throw new Error('No grid was built')
    }
  }
}

const farOverNear = (hasLeapRules: boolean) =>
  compare({
    subject: () => showFirstYear(1_000_000, hasLeapRules),
    baseline: () => showFirstYear(1000, hasLeapRules),
    rounds: 21,
  })

/**
 * The first month grids of a freshly loaded calendar around year 1,000,000, over those around year 1,000.
 * The higher of the ratios with and without leap rules counts.
 */
export default {
  limit: 1.15,
  async measure() {
    const leap = await farOverNear(true)
    const plain = await farOverNear(false)
    return {
      ratio: Math.max(leap.ratio, plain.ratio),
      leapFarMs: leap.subjectMs,
      leapNearMs: leap.baselineMs,
      plainFarMs: plain.subjectMs,
      plainNearMs: plain.baselineMs,
    }
  },
} satisfies Benchmark
