import { expect, test } from 'vitest'
import { bucketProgressDays, summarizeProgress } from './progress-summary'

const days = [
  { date: '2026-01-30', wordsAdded: 10, wordsRemoved: 10, netWords: 0 },
  { date: '2026-01-31', wordsAdded: 10, wordsRemoved: 15, netWords: -5 },
]

test('the earlier of two equal days is the best, and halves round upward', () => {
  expect(summarizeProgress({ startDate: '2026-01-30', endDate: '2026-01-31', days })).toMatchObject(
    {
      activeDays: 2,
      dailyAverage: -2,
      bestDay: { date: '2026-01-30' },
    },
  )
})

test('from 60 days on, the chart adds up months', () => {
  const bucket = (endDate: string) =>
    bucketProgressDays({ startDate: '2026-01-30', endDate, days }).buckets
  expect(bucket('2026-03-30')).toHaveLength(60)
  expect(bucket('2026-03-31')).toEqual([
    { date: '2026-01-01', wordsAdded: 20, wordsRemoved: 25 },
    { date: '2026-02-01', wordsAdded: 0, wordsRemoved: 0 },
    { date: '2026-03-01', wordsAdded: 0, wordsRemoved: 0 },
  ])
})
