/*
 * Checks how mark names are searched, labelled and browsed, first with a few names and last with
 * the full list.
 */
import { expect, test } from 'vitest'
import { translate } from '../texts/translate'
import { BUILT_IN_MARKS, browseMarks, loadMarkNames, markLabel, searchMarkNames } from './marks'

const some = ['ZebraIcon', 'PineTreeIcon', 'TreetopIcon', 'Tree01Icon', 'MaskTheater01Icon']

// For "tree", `Tree01Icon` and `PineTreeIcon` hold the whole word and score 2, while `TreetopIcon`
// only begins with it and scores 1; of the first two, the one with fewer words leads.
test.each([
  ['tree', ['Tree01Icon', 'PineTreeIcon', 'TreetopIcon']],
  ['mas THE', ['MaskTheater01Icon']],
  ['mask x', []],
  ['heater', []],
  ['?!', []],
])('%j finds %j', (query, marks) => {
  expect(searchMarkNames(some, query)).toEqual(marks)
})

test.each([
  ['SparkleIcon', 'Sparkle'],
  ['MaskTheater01Icon', 'Mask theater'],
  ['HTMLParserIcon', 'Html parser'],
])('%s is called %j', (mark, label) => {
  expect(markLabel(mark, translate)).toBe(label)
})

test('every mark that is offered by name can be drawn, and looking around begins with the featured ones', async () => {
  const marks = await loadMarkNames()
  expect(BUILT_IN_MARKS.filter(mark => !marks.includes(mark))).toEqual([])
  const browsed = browseMarks(marks)
  expect(browsed.slice(0, 42)).toHaveLength(42)
  // If a featured name were unknown, `browseMarks` would drop it and `Infinity01Icon` would move
  // up from index 41.
  expect([browsed[0], browsed[41]]).toEqual(['CrownIcon', 'Infinity01Icon'])
  expect(browsed).not.toContain('SparkleIcon')
})
