/*
 * Runs planManuscriptEntryMove and withEntryOrder one after the other on a small manuscript, with
 * entry 1 in section 10 and entries 2 to 4 in section 20. The results are compared as strings of
 * id, section kind and position.
 */
import type { ManuscriptDetail } from '@shared/manuscript/records'
import { expect, test } from 'vitest'
import { type EntryPlace, planManuscriptEntryMove, withEntryOrder } from './entry-order'

const sections = [
  { id: 10, kind: 'front_matter' },
  { id: 20, kind: 'body' },
]
const entries = [1, 2, 3, 4].map(id => ({ id, sectionKind: id === 1 ? 'front_matter' : 'body' }))
/**
 * The cast is needed because only the fields that the two functions read are filled in.
 */
const manuscript = { sections, entries } as unknown as ManuscriptDetail

const moved = (id: number, place: EntryPlace) => {
  const order = planManuscriptEntryMove(manuscript, id, place)
  return (
    order &&
    withEntryOrder(manuscript, order).entries.map(
      entry => `${entry.id} ${entry.sectionKind} ${entry.position}`,
    )
  )
}

test('an entry lands beside its target, or at the end of a section', () => {
  expect(moved(1, { sectionId: 20, placement: { entryId: 3, side: 'after' } })).toEqual([
    '2 body 1',
    '3 body 2',
    '1 body 3',
    '4 body 4',
  ])
  expect(moved(4, { sectionId: 20, placement: { entryId: 2, side: 'before' } })).toEqual([
    '1 front_matter 1',
    '4 body 1',
    '2 body 2',
    '3 body 3',
  ])
  expect(moved(3, { sectionId: 10 })).toEqual([
    '1 front_matter 1',
    '3 front_matter 2',
    '2 body 1',
    '4 body 2',
  ])
})

test('an order that would lose an entry is not planned, and one with a stranger is not shown', () => {
  // No section has id 30, so entry 3 is taken out and put back nowhere: three ids for four
  // entries.
  expect(moved(3, { sectionId: 30 })).toBeUndefined()
  expect(withEntryOrder(manuscript, [{ id: 9, sectionId: 20 }])).toBe(manuscript)
})
