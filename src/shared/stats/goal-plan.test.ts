import { describe, expect, it, vi } from 'vitest'
import { toLocalDateKey } from './date-key'
import { buildGoalPlan, countRemainingActiveDays, sanitizeWritingDaysMask } from './goal-plan'

const weekdays = '0111110'
const wednesday = new Date(2025, 2, 5, 21)

const plan = (change: Partial<Parameters<typeof buildGoalPlan>[0]> = {}) =>
  buildGoalPlan({
    currentWords: 40_000,
    targetWords: 50_000,
    deadlineDate: '2025-03-14',
    writingDaysMask: weekdays,
    today: wednesday,
    ...change,
  })

describe('buildGoalPlan', () => {
  it('spreads the missing words over the writing days and compares them with the pace so far', () => {
    const dailyWordCounts = [
      { date: '2025-03-01', wordCount: 500 },
      { date: '2025-03-03', wordCount: 600 },
      { date: '2025-03-04', wordCount: 900 },
      { date: '2025-03-06', wordCount: 9000 },
    ]
    expect(plan({ dailyWordCounts })).toEqual({
      remainingWords: 10_000,
      remainingActiveDays: 8,
      requiredWordsPerDay: 1250,
      deadlinePassed: false,
      canCalculate: true,
      averageWordsPerActiveDay: 1000,
      paceDeltaDays: -2,
    })
  })

  it.each([
    ['today', '2025-03-05', { deadlinePassed: false, requiredWordsPerDay: 10_000 }],
    ['yesterday', '2025-03-04', { deadlinePassed: true, requiredWordsPerDay: 0 }],
    ['no day of the calendar', '2025-02-30', { deadlinePassed: true }],
    ['no month of the calendar', '2025-13-05', { deadlinePassed: true }],
    ['not set', null, { deadlinePassed: false, canCalculate: false }],
  ])('knows a deadline that is %s', (_, deadlineDate, expected) => {
    expect(plan({ deadlineDate })).toMatchObject(expected)
  })

  it('asks for nothing once the book is long enough', () => {
    expect(plan({ currentWords: 60_000 })).toMatchObject({
      remainingWords: 0,
      requiredWordsPerDay: 0,
      paceDeltaDays: 8,
    })
  })
})

it('counts writing days like a calendar does', () => {
  for (let length = 0; length < 30; length += 1) {
    const days = Array.from({ length }, (_, index) => new Date(2025, 2, 20 + index))
    const expected = days.filter(day => weekdays[day.getDay()] === '1').length
    const last = new Date(2025, 2, 20 + length - 1)
    expect(countRemainingActiveDays(new Date(2025, 2, 20), last, weekdays)).toBe(expected)
  }
})

it.each([undefined, null, '', '111111', '11111111', '11111x1'])(
  'writes every day when the mask is %s',
  mask => expect(sanitizeWritingDaysMask(mask)).toBe('1111111'),
)

it('files a moment under the day that the place has', () => {
  const moment = new Date('2025-01-01T02:30:00Z')
  vi.stubEnv('TZ', 'America/New_York')
  expect(toLocalDateKey(moment)).toBe('2024-12-31')
  vi.stubEnv('TZ', 'Asia/Tokyo')
  expect(toLocalDateKey(moment)).toBe('2025-01-01')
  vi.unstubAllEnvs()
})
