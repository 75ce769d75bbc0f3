import { expect, it } from 'vitest'
import { shareUnchanged } from './share-unchanged'

const chapter = (name: string, day = 1) => ({
  name,
  tags: ['storm'],
  created_at: new Date(2026, 0, day),
})

it('keeps an answer that says the same, dates included', () => {
  const before = [chapter('One'), chapter('Two')]
  expect(shareUnchanged(before, structuredClone(before))).toBe(before)
})

it('replaces only the records that have changed', () => {
  const before = { chapters: [chapter('One'), chapter('Two'), chapter('Three')] }
  const now = { chapters: [chapter('One'), chapter('Two', 2), chapter('3')] }
  const shared = shareUnchanged(before, now)
  expect(shared).toEqual(now)
  expect(shared.chapters.map((each, at) => each === before.chapters[at])).toEqual([
    true,
    false,
    false,
  ])
  expect(shared.chapters[2]?.tags).toBe(before.chapters[2]?.tags)
})

it.each([
  [[1, 2], [1]],
  [[1], [1, 2]],
  [{ name: 'One' }, { name: 'One', color: undefined }],
  [{ name: 'One', color: 'red' }, { name: 'One' }],
  [{ a: undefined }, { b: undefined }],
  [[1], { 0: 1 }],
  [null, {}],
  [new Uint8Array([1]), new Uint8Array([2])],
  [new Map([[1, 'a']]), new Map([[1, 'b']])],
])('tells %j from %j', (before, now) => {
  expect(shareUnchanged(before, now)).toStrictEqual(now)
  expect(shareUnchanged(before, now)).not.toBe(before)
})
