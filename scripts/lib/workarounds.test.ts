/*
 * Passes tagged comments through search and comparison, and counts the complaints.
 */
import { expect, it } from 'vitest'
import { findOutdatedWorkarounds, findWorkarounds } from './workarounds.mjs'

// A missing version or a misspelled package equals no installed version, so each counts as one.
it.each([
  ['prosemirror-view 1.2.0', 0],
  ['prosemirror-view 1.1.0', 1],
  ['prosemirror-view', 1],
  ['prosemirror-veiw 1.2.0', 1],
])('a workaround for %s: %i complaints', (tag, count) => {
  const source = `/**\n * Resets a private field.\n * @workaround ${tag}\n */\n`
  const installed = { 'prosemirror-view': '1.2.0' }
  expect(findOutdatedWorkarounds(findWorkarounds('a.ts', source), installed)).toHaveLength(count)
})
