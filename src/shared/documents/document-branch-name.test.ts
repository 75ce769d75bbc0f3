/*
 * Checks how branch names are cleaned and how a free one is found, ignoring case and keeping
 * within 80 characters.
 */
import { expect, it } from 'vitest'
import { availableDocumentBranchName, normalizeDocumentBranchName } from './document-branch-name'

it.each([
  ['  A   darker\n ending ', 'A darker ending'],
  [' \t ', null],
  ['x'.repeat(80), 'x'.repeat(80)],
  ['x'.repeat(81), null],
])('stores %j as %j', (name, stored) => expect(normalizeDocumentBranchName(name)).toBe(stored))

// The last name has 80 characters. Cutting it to 78 leaves a trailing space, which goes before “
// 2” is added, giving 79.
it.each([
  ['Ending', ['Opening'], 'Ending'],
  ['Ending', ['ending', 'Ending 2'], 'Ending 3'],
  [`${'x'.repeat(77)} yz`, [`${'x'.repeat(77)} yz`], `${'x'.repeat(77)} 2`],
])('finds a free name for %s', (name, taken, free) => {
  const branches = taken.map((each, id) => ({ id, name: each }))
  expect(availableDocumentBranchName(name, branches)).toBe(free)
})
