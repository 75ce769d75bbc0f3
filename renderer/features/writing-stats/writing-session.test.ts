// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import {
  forgetCountedWords,
  readWritingSessionSnapshot as read,
  recordWritingSessionActivity as record,
  restoreWritingSession,
} from './writing-session'

const SECOND = 1000

// The module keeps one session for all tests here. Each test that records uses project numbers of
// its own, so its first record starts a new session.
test('counts words against the last save, and leaves pauses out of the time', () => {
  record(1, 'a', 100, 103, 0, 'Arrival')
  // The 0 is ignored, as the session already knows 103 words for this document: 101 makes 2
  // removed.
  record(1, 'a', 0, 101, 119 * SECOND, 'Arrival')
  // A rest of exactly two minutes is a pause. The first 119 seconds are put aside, and the next 10
  // make 129.
  record(1, 'b', 5, 15, 239 * SECOND)
  record(1, 'b', 15, 15, 249 * SECOND)
  expect(read()).toMatchObject({
    activeMs: 129 * SECOND,
    wordsAdded: 13,
    wordsRemoved: 2,
    wordDelta: 11,
    editedFiles: [{ title: 'Arrival' }, { title: 'b' }],
  })
  // Read back from the stored copy, which keeps the titles but not the word counts.
  expect(restoreWritingSession()?.titles.get('a')).toBe('Arrival')
})

test('words that were moved elsewhere were not removed', () => {
  record(4, 'a', 100, 103, 0)
  forgetCountedWords('a')
  // Counted from 60, this adds 1. Against the remembered 103 it would have been 42 removed.
  record(4, 'a', 60, 61, SECOND)
  expect(read()).toMatchObject({ wordsAdded: 4, wordsRemoved: 0 })
})

test('a clock that is put back takes no time from the session', () => {
  record(5, 'a', 0, 5, 90_000 * SECOND)
  record(5, 'a', 5, 6, 90_060 * SECOND)
  // The clock jumps back, so the first 60 seconds are closed off and a new interval starts here;
  // the last record adds 30.
  record(5, 'a', 6, 7, 3600 * SECOND)
  record(5, 'a', 7, 8, 3630 * SECOND)
  expect(read()).toMatchObject({ activeMs: 90 * SECOND, wordsAdded: 8 })
})

test('half an hour of rest, or another project, starts a new session', () => {
  record(2, 'a', 0, 50, 0)
  // Exactly thirty minutes is enough for a new session, so the 50 words from before are gone from
  // the count.
  record(2, 'a', 50, 51, 1800 * SECOND)
  expect(read()).toMatchObject({ wordsAdded: 1, startedAt: 1800 * SECOND })
  record(3, 'c', 0, 4, 1801 * SECOND)
  expect(read()).toMatchObject({ projectId: 3, wordsAdded: 4 })
})

// In turn: broken JSON, a record that lacks fields, and valid JSON that is no record.
test.each(['{', '{"projectId":1}', 'null'])('the stored copy %s is ignored', stored => {
  sessionStorage.setItem('writingSession', stored)
  expect(restoreWritingSession()).toBeNull()
})
