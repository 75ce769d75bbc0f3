import type { SnapshotHandoff, SnapshotTip } from '@shared/sync/snapshot-records'
import { expect, it } from 'vitest'
import {
  descendsFrom,
  extendLineage,
  findCommonAncestorHandoffs,
  foldIntoTip,
  isLineConsistent,
  recallLines,
  type SnapshotLineage,
  tipLineage,
} from './lineage'

/** `B5` is position 5 of computer B's line. */
const handoff = (name: string): SnapshotHandoff => ({
  device: name.charAt(0),
  start: name.charAt(0),
  through: Number(name.slice(1)),
})

function tip(own: string, ...ancestry: string[]): SnapshotTip {
  const { device, start, through: position } = handoff(own)
  const reference = { device, id: own, databaseSha256: '', line: { start, position } }
  return { reference, ancestry: ancestry.map(handoff) }
}

it('keeps each line once at its furthest position', () => {
  const { ancestry } = foldIntoTip(tip('A1', 'B5', 'C2'), tip('D3', 'B4', 'C6', 'A1'))
  expect(ancestry).toEqual(['B5', 'C6', 'D3'].map(handoff))
})

it('puts the last line of each computer first where an older version begins one at every load', () => {
  const begunByB = Array.from({ length: 80 }, (_, at) => ({
    device: 'B',
    start: `B${at}`,
    through: 1,
  }))
  const loaded = { ...tip('D9'), ancestry: [...begunByB, handoff('C2')] }
  const origin = { tip: loaded, previous: null, addsWork: true }
  const { ancestry } = extendLineage('new', 'A', origin)
  expect(ancestry).toHaveLength(82)
  expect(ancestry.slice(0, 3)).toEqual([handoff('D9'), begunByB[0], handoff('C2')])
})

it('recalls what an older version left out after 64 loads, and finds no news in it', () => {
  // C slept since the first day, and A and B loaded each other's work in turn, each on a new line.
  const snapshots: SnapshotLineage[] = [
    { device: 'C', line: { start: 'C', position: 1 }, ancestry: [] },
  ]
  for (let load = 1; load <= 100; load += 1) {
    const { device, line, ancestry } = snapshots.at(-1)!
    const last = { device, start: line.start, through: line.position }
    snapshots.push({
      device: 'AB'[load % 2]!,
      line: { start: `load ${load}`, position: 1 },
      ancestry: [last, ...ancestry].slice(0, 64),
    })
  }
  const newest = snapshots.at(-1)!
  const lacks = (lineage: SnapshotLineage) => snapshots.filter(each => !descendsFrom(lineage, each))
  expect(lacks(newest)).toHaveLength(36)
  expect(lacks(recallLines(newest, newest, snapshots))).toEqual([])
})

it.each([
  ['A3', true],
  ['A2', true],
  ['A4', false],
  ['B5', true],
  ['B6', false],
  ['C1', false],
])('tells whether A3 after B5 descends from %s', (other, expected) => {
  expect(descendsFrom(tipLineage(tip('A3', 'B5')), tip(other).reference)).toBe(expected)
})

it('finds the furthest shared position of each shared line', () => {
  const [local, remote] = [tip('A5', 'B3', 'C1'), tip('B7', 'C2')].map(tipLineage)
  expect(findCommonAncestorHandoffs(local!, remote!)).toEqual(['B3', 'C1'].map(handoff))
})

it.each<[string, SnapshotTip | null, SnapshotTip | null]>([
  ['nothing', null, null],
  ['its last one', tip('A7', 'B1'), tip('A7', 'B1')],
  ['another computer’s, the first time', tip('B2', 'C1'), null],
  ['another computer’s, which builds on its last one', tip('B2', 'A7'), tip('A7')],
])('accepts what a publisher builds on %s', (_, loaded, last) => {
  const [previous, merged] = [last?.reference ?? null, tip('D3', 'B9')]
  const placed = { id: 'new', parent: previous ?? loaded?.reference ?? null }
  const origin = { tip: loaded, previous, addsWork: true }
  const extended = extendLineage('new', 'A', origin)
  expect(isLineConsistent({ ...placed, ...extended })).toBe(true)
  expect(isLineConsistent({ ...placed, ...extended, merged: merged.reference })).toBe(false)
  const settled = extendLineage('new', 'A', { ...origin, merged })
  expect(isLineConsistent({ ...placed, ...settled, merged: merged.reference })).toBe(true)
})
