import { expect, test } from 'vitest'
import { bucketProgressDays, summarizeProgress } from './progress-summary'

const days = [
  { date: '2026-01-28', wordsAdded: 10, wordsRemoved: 0, netWords: 10 },
  { date: '2026-01-29', wordsAdded: 12, wordsRemoved: 2, netWords: 10 },
  // two chapters joined
  { date: '2026-01-30', wordsAdded: 2003, wordsRemoved: 2003, netWords: 0 },
  { date: '2026-01-31', wordsAdded: 10, wordsRemoved: 35, netWords: -25 },
]

test('the earlier of two equal days is the best, and halves round upward', () => {
  expect(summarizeProgress({ startDate: '2026-01-30', endDate: '2026-01-31', days })).toMatchObject(
    {
      activeDays: 4,
      dailyAverage: -2,
      wordsAdded: 20,
      wordsRemoved: 25,
      bestDay: { date: '2026-01-28', wordsAdded: 10 },
    },
  )
})

test('from 60 days on, the chart adds up months', () => {
  const bucket = (endDate: string) =>
    bucketProgressDays({ startDate: '2026-01-28', endDate, days }).buckets
  expect(bucket('2026-03-28')).toHaveLength(60)
  expect(bucket('2026-03-29')).toEqual([
    { date: '2026-01-01', wordsAdded: 20, wordsRemoved: 25 },
    { date: '2026-02-01', wordsAdded: 0, wordsRemoved: 0 },
    { date: '2026-03-01', wordsAdded: 0, wordsRemoved: 0 },
  ])
})
