/*
 * Checks the analytics against a real workspace database, with the clock held shortly after
 * midnight in New York. Each test records changes through `write`, then compares what the
 * different queries make of them. Every test starts with one project and one chapter of 900 words;
 * recording a change adds to the history and leaves those 900 as they are.
 */
import {
  recordWordCountActivity,
  type WordCountActivityInput,
} from '@main/api/stats/word-count-activity'
import {
  cleanupNegativeWordCounts,
  diagnoseWordCountIssues,
} from '@main/api/stats/word-count-diagnostics'
import { getDb, getSqliteConnection, inTransaction } from '@main/db/database'
import { insertConcept, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { projectsTable } from '@shared/db/schemas/project'
import { segmentsTable } from '@shared/db/schemas/segment'
import { eq } from 'drizzle-orm'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  getAvailableYears,
  getDailyConceptWordCounts,
  getDailyWordCounts,
  getFirstActivityDate,
  getMonthlyWordCounts,
} from './daily-activity'
import { getProjectProgress, getProjectSegmentActivity } from './progress'
import {
  getActivityData,
  getCurrentStreak,
  getMostProductiveWeekday,
  getProjectAnalytics,
  getTimeframeWordCounts,
} from './project-analytics'
import { getProjectStats } from './project-stats'
import { getDailyWordActivity, getWordCountActivitySince } from './word-activity'

let projectId: number
let chapter: number

workspacePerTest()
beforeEach(() => {
  // Summer time begins there on Sunday 9 March 2025.
  vi.stubEnv('TZ', 'America/New_York')
  // The time zone has to be set first, since a time without an offset is read as local. It is
  // Monday, half an hour into the day, and only Date is faked, so timers run as usual.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2025-03-10T00:30') })
  projectId = insertProject().id
  chapter = insertSegment(projectId, { word_count: 900 }).id
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

/**
 * Records a change of so many words, by default to the chapter. A date without a time becomes
 * 23:30, when it is already the next day in UTC, so a figure that took its days from UTC would
 * show up as wrong.
 */
const write = (at: string, words: number, more: Partial<WordCountActivityInput> = {}) =>
  inTransaction(tx =>
    recordWordCountActivity(tx, {
      projectId,
      entityType: 'segment',
      entityId: chapter,
      previousWordCount: 1000,
      newWordCount: 1000 + words,
      at: new Date(at.includes('T') ? at : `${at}T23:30`),
      ...more,
    }),
  )

// Sunday has 300 - 50 = 250 words and only 23 hours. Its neighbours hold writing close to
// midnight, which must not slip into it, and the streak must still count three days.
test('a day shows the same words in every figure, across a change of summer time', () => {
  write('2025-03-08', 100)
  write('2025-03-09T00:10', 300)
  write('2025-03-09', -50)
  write('2025-03-10T00:10', 7)
  const isSunday = ({ date }: { date: string }) => date === '2025-03-09'
  expect([
    getDailyWordCounts(projectId).find(isSunday)?.wordCount,
    getProjectProgress(projectId, 'week').days.find(isSunday)?.netWords,
    getDailyWordActivity(projectId, '2025-03-09').totals.netWords,
    getTimeframeWordCounts(projectId, '1week').find(isSunday)?.segments,
    getActivityData(projectId, 2025).find(isSunday)?.count,
  ]).toEqual([250, 250, 250, 250, 250])
  expect(getCurrentStreak(projectId)).toEqual({ currentStreak: 3, lastEditDate: '2025-03-10' })
  expect(getProjectProgress(projectId, 'week').startDate).toBe('2025-03-04')
  expect(getMostProductiveWeekday(projectId)).toBe('Sunday')
})

// Today is the 10th. Writing up to the 8th is too old for either streak; up to the 9th it gives 2,
// or 0 when today must count; the 8th and the 10th have a gap between them, which leaves 1.
test.each([
  [[], 0, 0],
  [['2025-03-07', '2025-03-08'], 0, 0],
  [['2025-03-06', '2025-03-08', '2025-03-09'], 2, 0],
  [['2025-03-08', '2025-03-10'], 1, 1],
])('writing on %j is a streak of %i, and of %i when today must count', (days, current, strict) => {
  // Removing a single word makes a day of writing too.
  for (const day of days) write(day, -1)
  expect(getCurrentStreak(projectId).currentStreak).toBe(current)
  expect(getProjectStats(projectId).writingStreak).toBe(strict)
})

// March has 20 + 30 = 50 words until the start date of 2 March hides the first 20. The month then
// begins on that date, while the week keeps its own later start, the 4th. The total comes from the
// chapter itself and stays at 900.
test('the analytics start date hides earlier days, and leaves the total', () => {
  write('2024-12-31', 500)
  write('2025-03-01', 20)
  write('2025-03-09', 30)
  expect(getAvailableYears(projectId)).toEqual([2025, 2024])
  expect(getMonthlyWordCounts(projectId).map(({ count }) => count)).toEqual([500, 50])
  expect(getProjectProgress(projectId, 'all').startDate).toBe('2024-12-31')

  getDb().update(projectsTable).set({ analytics_start_date: '2025-03-02' }).run()
  expect(getFirstActivityDate(projectId)).toBe('2025-03-09')
  expect(getProjectProgress(projectId, 'month')).toMatchObject({
    startDate: '2025-03-02',
    days: [{ netWords: 30 }],
  })
  expect(getProjectProgress(projectId, 'week').startDate).toBe('2025-03-04')
  expect(getProjectAnalytics(projectId).projectStats.totalWords).toBe(900)
})

// Words in the book without a record of their writing count as unwritten: 900 - 40 = 860, and 5000
// more once a segment arrives with its words.
test('nobody has written what was imported, before the first day of writing or after it', () => {
  const unwritten = () => getProjectAnalytics(projectId).projectStats.unwrittenWords
  write('2025-03-09', 40)
  expect(unwritten()).toBe(860)
  insertSegment(projectId, { word_count: 5000 })
  expect(unwritten()).toBe(5860)
})

// The excluded segment and concept are held but not counted: 900 + 70 + 8 = 978. The 5000 words in
// the trash are in neither figure.
test('a book holds its words, whether they count or not, but for those in the trash', () => {
  insertSegment(projectId, { word_count: 70, exclude_from_word_count: 1 })
  insertSegment(projectId, { word_count: 5000, deleted_at: new Date() })
  insertConcept(projectId, { word_count: 8, exclude_from_word_count: 1 })
  const { totalWords, heldWords } = getProjectAnalytics(projectId).projectStats
  expect([totalWords, heldWords]).toEqual([900, 978])
})

// Only the chapter's 40 words count towards the goal, which leaves 900 - 40 = 860 unwritten. The
// day itself still shows 40 + 500 = 540.
test('of the words of today, a draft outside the total brings the book no nearer to its goal', () => {
  const draft = insertSegment(projectId, { exclude_from_word_count: 1 }).id
  write('2025-03-10T00:10', 40)
  write('2025-03-10T00:20', 500, { entityId: draft })
  const { wordsFromToday, unwrittenWords } = getProjectAnalytics(projectId).projectStats
  expect([wordsFromToday, unwrittenWords]).toEqual([40, 860])
  // it was written all the same
  expect(getDailyWordCounts(projectId)).toMatchObject([{ goalWords: 40, wordCount: 540 }])
})

// The history keeps the id of a segment whose row is gone, so it still counts among the three
// touched. Only its name is lost, while a segment in the trash has kept its row and its name.
test('what was written stays written, in the trash and deleted for good', () => {
  const trashed = insertSegment(projectId, { deleted_at: new Date() }).id
  const gone = insertSegment(projectId).id
  for (const entityId of [chapter, trashed, gone]) write('2025-03-09', 10, { entityId })
  getDb().delete(segmentsTable).where(eq(segmentsTable.id, gone)).run()
  expect(getProjectSegmentActivity(projectId, 'week')).toMatchObject([
    { id: chapter, name: 'Chapter One', available: true },
    { id: trashed, name: 'Chapter One', available: true },
    { id: gone, name: null, available: false },
  ])
  expect(getProjectProgress(projectId, 'week').segmentsTouched).toBe(3)
})

// The chapter's +100 and -100 cancel out to 0 net words but make 200 of activity, so it comes
// after the concept with 300. The relationship's 999 words are in no figure. The concept was
// recorded without a title and is named by its type and id.
test('a day lists its documents by activity, under their latest titles', () => {
  const entityId = insertConcept(projectId).id
  write('2025-03-09T09:00', 100, { titleSnapshot: 'Draft' })
  write('2025-03-09T10:00', -100, { titleSnapshot: 'The Bell' })
  write('2025-03-09T11:00', 300, { entityType: 'concept', entityId })
  write('2025-03-09T12:00', 999, { entityType: 'relationship' })
  expect(getDailyWordActivity(projectId, '2025-03-09')).toMatchObject({
    totals: { netWords: 300, activityScore: 500 },
    sourceBreakdown: [{ entityType: 'concept' }, { entityType: 'segment' }],
    changedItems: [
      { title: `concept ${entityId}`, routeTarget: `/concepts/${entityId}` },
      { title: 'The Bell', netWords: 0, eventCount: 2 },
    ],
  })
  expect(getDailyConceptWordCounts(projectId)).toEqual([{ date: '2025-03-09', count: 300 }])
})

// The span runs from 23:50:00 to 00:15:00 with both ends included, and the changes one second
// outside it are left out. That gives 120 added and 45 removed: 75 net, 165 of activity.
test('the timer counts what was typed in its span, also over midnight', () => {
  write('2025-03-09T23:49:59', 1)
  write('2025-03-09T23:50:00', 120)
  write('2025-03-10T00:15:00', -45)
  write('2025-03-10T00:15:01', 1)
  // The start has a fraction of a second, yet the change at 23:50:00 must count.
  const since = new Date('2025-03-09T23:50:00.600').toISOString()
  expect(getWordCountActivitySince(projectId, since, new Date('2025-03-10T00:15'))).toEqual({
    wordsAdded: 120,
    wordsRemoved: 45,
    netWords: 75,
    activityScore: 165,
  })
  // A start that is no date gives zeros, not an error.
  expect(getWordCountActivitySince(projectId, 'soon').activityScore).toBe(0)
})

// All time is 14 days before any writing, then the ten from 1 to 10 March. The leap year 2024 has
// 366 days, so its grid of 364 begins on 3 January; 2025 has 31 + 28 + 10 = 69 so far.
test('ranges are filled day by day', () => {
  expect(getTimeframeWordCounts(projectId, 'alltime')).toHaveLength(14)
  write('2025-03-01', 5)
  expect(getTimeframeWordCounts(projectId, 'alltime')).toHaveLength(10)
  expect(getActivityData(projectId, 2024)[0]?.date).toBe('2024-01-03')
  expect(getActivityData(projectId, 2025)).toHaveLength(69)
})

test('statistics count only their own project, and store nothing', () => {
  insertSegment(projectId, { word_count: 50, exclude_from_word_count: 1 })
  insertConcept(projectId, { word_count: 100 })
  insertSegment(insertProject().id, { word_count: 7 })
  // SQLite counts here the rows changed over this connection, so an equal number before and after
  // shows that the statistics wrote none.
  const changes = () => getSqliteConnection().prepare('SELECT total_changes()').pluck().get()
  const before = changes()
  const words = { totalWords: 1000, segmentWords: 900, conceptWords: 100 }
  // The excluded segment is one of the two segments, but stays out of the average, which is 900
  // and not 450.
  expect(getProjectStats(projectId)).toMatchObject({
    ...words,
    segments: 2,
    averageWordsPerSegment: 900,
  })
  expect(getProjectAnalytics(projectId)).toMatchObject({
    projectStats: words,
    conceptCount: { count: 1 },
  })
  expect(changes()).toBe(before)
  expect(() => getProjectStats(99)).toThrow('Project with id 99 not found')
})

// The day nets 10 - 50 = -40. The repair raises that to 0 and leaves the 10 added and 50 removed,
// so the net no longer follows from the two.
test('the repair of negative days keeps what was added and removed', () => {
  write('2025-03-09', 10)
  write('2025-03-09', -50)
  expect(diagnoseWordCountIssues(projectId).negativeWordCounts).toMatchObject([{ word_count: -40 }])
  cleanupNegativeWordCounts()
  expect(getDailyWordCounts(projectId)).toMatchObject([
    { wordCount: 0, wordsAdded: 10, wordsRemoved: 50 },
  ])
})
