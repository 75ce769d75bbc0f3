/*
 * Checks by identity (`toBe`) that unchanged parts of a new reading keep their old objects, and by
 * value (`toEqual`) that changed parts are taken over.
 */
import { expect, test } from 'vitest'
import { keepUnchangedFiles } from './keep-unchanged-files'

/**
 * Each call builds new dates, labels and objects, so two equal segments are never the same object
 * unless `keepUnchangedFiles` made them so.
 */
const segment = (id: number, more?: object) => ({
  id,
  updated_at: new Date(1000),
  labels: [{ label: { name: 'Draft' } }],
  ...more,
})
const files = (...segments: object[]) => ({ folders: [{ id: 1 }], segments })

test('files that are read again as they were stay the same, with all their dates', () => {
  const before = files(segment(1), segment(2))
  expect(keepUnchangedFiles(before, files(segment(1), segment(2)))).toBe(before)
})

test.each([
  ['a later time', [segment(2, { updated_at: new Date(2000) })]],
  ['a renamed tag', [segment(2, { labels: [{ label: { name: 'Done' } }] })]],
  ['a lost tag', [segment(2, { labels: [] })]],
  ['one segment less', []],
  ['one more', [segment(2), segment(3)]],
])('%s is taken, and the rest is kept', (_, rest) => {
  // Segment 1 is equal in both readings; only what follows it differs from case to case.
  const before = files(segment(1), segment(2))
  const next = files(segment(1), ...rest)
  const kept = keepUnchangedFiles(before, next) as typeof next
  expect(kept).toEqual(next)
  expect(kept.segments[0]).toBe(before.segments[0])
  expect(kept.folders).toBe(before.folders)
})
