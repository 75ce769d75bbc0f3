/*
 * Checks that any of these stored values gives a complete layout: unreadable or unsuitable ones
 * fall back to the defaults, unknown and repeated ids drop out, and known sections that the stored
 * order lacks are added behind it.
 */
import { expect, test } from 'vitest'
import { parseSidebarSectionLayout } from './sidebar-section-layout'

const defaults = ['description', 'relationships']
const untouched = { order: defaults, hidden: [], collapsed: [] }

test.each([
  [null, untouched],
  ['', untouched],
  ['{broken', untouched],
  ['7', untouched],
  ['["relationships"]', { ...untouched, order: ['relationships', 'description'] }],
  [
    '{"hidden":["relationships","gone"],"collapsed":["description","description"]}',
    { order: defaults, hidden: ['relationships'], collapsed: ['description'] },
  ],
  [
    '{"order":["relationships"],"hidden":"all"}',
    { ...untouched, order: ['relationships', 'description'] },
  ],
])('%j reads as a whole layout', (stored, layout) => {
  expect(parseSidebarSectionLayout(stored, defaults)).toEqual(layout)
})
