/*
 * Checks how changelog files become sorted, titled entries, from raw file names to labels, and
 * that a leading title is cut from the text.
 */
import { createChangelogEntries } from '@shared/updates/changelog'
import { expect, it } from 'vitest'
import { prepareChangelogEntries, withoutTitle } from './changelog-entries'

it('lists releases by their dates and versions, whatever their file names sort as', () => {
  // The names mix slashes and backslashes, a one-digit day, an upper-case extension and a text
  // file, which has to be left out.
  const files = createChangelogEntries({
    'a/undated.MD': '## Fixes',
    'a/2025-04-9-v0.7.8.md': '## New\r\n',
    'a\\2025-04-10-v0.7.9.md': '',
    'a/2025-04-10-v0.7.10.md': '',
    'a/2025-03-24-v0.7.7.md': '  # Spring tide \r\n',
    'a/notes.txt': '',
  })
  // v0.7.10 comes before v0.7.9 on the same day, as numbers and not as text.
  expect(
    prepareChangelogEntries(files).map(({ title, date, dateLabel }) => [title, date, dateLabel]),
  ).toEqual([
    ['v0.7.10', '2025-04-10', 'April 10, 2025'],
    ['v0.7.9', '2025-04-10', 'April 10, 2025'],
    ['v0.7.8', '2025-04-09', 'April 9, 2025'],
    ['Spring tide', '2025-03-24', 'March 24, 2025'],
    ['undated', undefined, 'Release notes'],
  ])
  expect(withoutTitle('# Spring tide\r\n## New')).toBe('## New')
})
