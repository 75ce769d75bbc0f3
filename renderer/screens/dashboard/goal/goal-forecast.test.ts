/*
 * Checks the forecast's figures, chart series and window totals, then the sentences built from
 * them, against one sample book with 4,000 of 10,000 words written. The table cases spread a few
 * changed fields over that book, so an expected number can be worked out by hand from the base
 * values. The sample's daily counts are listed out of date order, and the running totals in the
 * first test hold only if they get sorted on the way.
 */
import { translate } from '@pages/foundation/texts/translate'
import { dateKeysBetween } from '@shared/stats/date-key'
import { toggleWritingDay } from '@shared/stats/goal-plan'
import { expect, test } from 'vitest'
import { paceSummary, paceVerdict } from '../pace/pace-texts'
import type { GoalInput } from './goal-figures'
import { computeGoalForecast } from './goal-forecast'

/** On a Wednesday, ten days before the deadline. */
const book: GoalInput = {
  today: '2026-06-03',
  totalWords: 4000,
  unwrittenWords: 0,
  wordsFromToday: 300,
  targetWords: 10_000,
  deadlineDate: '2026-06-13',
  writingDaysMask: '1111111',
  analyticsStartDate: null,
  dailyWordCounts: [
    { date: '2026-06-03', wordCount: 300 },
    { date: '2026-06-01', wordCount: 1000 },
    { date: '2026-06-02', wordCount: 500 },
  ],
}

// The 300 words of today are added back, so the needed pace is (6,000 + 300) / 11 days, rounded up
// to 573. The average is 4,000 / 3 days, about 1,333; at that rate 6,000 words take 5 days, which
// leaves 5 of the 10 spare.
test('the needed pace counts from the start of today, the days left from tomorrow', () => {
  const forecast = computeGoalForecast(book)
  expect(forecast).toMatchObject({
    percentComplete: 40,
    remainingActiveDays: 10,
    averageWordsPerDay: 1333,
    requiredWordsPerDay: 573,
    paceDeltaDays: 5,
    wordsThisWeek: 1800,
    daysWriting: 3,
  })
  // The three days hold 1,800 of the 4,000 words, so the line starts from 2,200 and rises by
  // 1,000, 500 and 300.
  expect(forecast.series.slice(0, 3).map(({ actual }) => actual)).toEqual([3200, 3700, 4000])
  // With a deadline the projection may pass the goal: 4,000 + 10 × 1,333 = 17,330.
  expect(forecast.series.at(-1)).toEqual({
    day: 10,
    actual: null,
    target: 10_000,
    projected: 17_330,
  })
})

// Seven days at 573 make 4,011, less the 300 already written is 3,711. The projection would reach
// 300 + 6 × 1,333 = 8,298, but is capped at 6,300, which leaves 6,000.
test('a window counts from the start of today and stops at the goal', () => {
  expect(computeGoalForecast(book, 'week').window).toEqual({
    days: 7,
    activeDays: 7,
    todayWords: 300,
    targetWords: 3711,
    projectedWords: 6000,
  })
})

// Rounding differs by figure: 4,000 of 4,001 words stays at 99 percent, while 6,000 / 11 goes up
// to 546. A date that does not exist acts as no deadline, so five days at 1,333 words end on June
// 8; with weekdays only, the same five end on June 10.
test.each<[string, Partial<GoalInput>, object]>([
  ['no goal', { targetWords: 0 }, { hasGoal: false, deadlineDate: null, remainingWords: 0 }],
  [
    'a reached goal',
    { targetWords: 3900 },
    { percentComplete: 100, requiredWordsPerDay: 0, paceDeltaDays: 10 },
  ],
  ['a goal that is nearly reached', { targetWords: 4001 }, { percentComplete: 99 }],
  [
    'a deadline today',
    { deadlineDate: '2026-06-03' },
    { requiredWordsPerDay: 6300, paceDeltaDays: null },
  ],
  [
    'a passed deadline',
    { deadlineDate: '2026-06-02' },
    { deadlinePassed: true, deadlineDay: 0, requiredWordsPerDay: 0 },
  ],
  ['an impossible deadline', { deadlineDate: '2026-02-30' }, { projectedFinishDate: '2026-06-08' }],
  [
    'weekdays only',
    { deadlineDate: null, writingDaysMask: '0111110' },
    { projectedFinishDate: '2026-06-10' },
  ],
  [
    'no writing days',
    { deadlineDate: null, writingDaysMask: '0000000' },
    { projectedFinishDate: null, averageWordsPerDay: 1333 },
  ],
  ['words of today in a draft', { wordsFromToday: 0 }, { requiredWordsPerDay: 546 }],
  ['an import', { unwrittenWords: 2200 }, { averageWordsPerDay: 600 }],
  ['a start date', { analyticsStartDate: '2026-06-02' }, { averageWordsPerDay: 400 }],
  [
    'a goal beyond any calendar',
    { deadlineDate: null, targetWords: 2 ** 52 },
    { projectedFinishDate: null },
  ],
])('with %s', (_, change, expected) => {
  expect(computeGoalForecast({ ...book, ...change })).toMatchObject(expected)
})

test('ten years back and ahead stay within 365 points each', () => {
  const dailyWordCounts = dateKeysBetween('2016-06-03', book.today).map(date => ({
    date,
    wordCount: 1,
  }))
  const { series } = computeGoalForecast({ ...book, dailyWordCounts, deadlineDate: '2036-06-03' })
  expect(series.filter(({ day }) => day < 0).length).toBeLessThanOrEqual(365)
  expect(series.filter(({ day }) => day > 0).length).toBeLessThanOrEqual(365)
  // Both sides are thinned to steps of 11 days, yet the first written day and the deadline itself
  // must survive.
  expect([series[0]?.day, series.at(-1)?.day]).toEqual([-3652, 3653])
})

// With 9,800 words, three days at 167 make 501, which the cap cuts to 500; less today's 300, 200
// remain. On the day of the deadline the needed pace is 6,300, but the summary names no more than
// the 6,000 words left.
test.each<[Partial<GoalInput>, 'all' | 'week', string, string]>([
  [
    {},
    'all',
    '5 active days ahead at this pace.',
    '6,000 words left. Aim for 573 words on each active writing day.',
  ],
  [
    {},
    'week',
    'Aim for 3,711 more words in the next 7 days.',
    '573 words per active writing day · 7 scheduled days',
  ],
  [
    { deadlineDate: '2026-06-03' },
    'all',
    'No writing days are left after today.',
    '6,000 words left. Aim for 6,000 words on each active writing day.',
  ],
  [
    { totalWords: 9800, deadlineDate: '2026-06-05' },
    'week',
    'Aim for 200 more words in the next 3 days.',
    '167 words per active writing day · 3 scheduled days',
  ],
  [{ targetWords: 4000 }, 'week', 'Goal reached.', 'Goal reached.'],
  [
    { targetWords: null, unwrittenWords: 4000, dailyWordCounts: [] },
    'all',
    'Momentum view',
    'Add writing activity to calculate your current pace.',
  ],
  [
    { deadlineDate: null },
    'all',
    'At this pace, you’ll finish around June 8, 2026.',
    '6,000 words left. About 5 writing days at your current pace.',
  ],
])('the verdict for %j over %s', (change, period, verdict, summary) => {
  const forecast = computeGoalForecast({ ...book, ...change }, period)
  expect([paceVerdict(forecast, translate), paceSummary(forecast, translate)]).toEqual([
    verdict,
    summary,
  ])
})

test('the last writing day cannot be turned off', () => {
  expect([toggleWritingDay('0100001', 6), toggleWritingDay('0100000', 1)]).toEqual([
    '0100000',
    '0100000',
  ])
})
