import type { SnapshotHandoff, SnapshotTip } from '@shared/sync/snapshot-records'
import { expect, it } from 'vitest'
import {
  descendsFrom,
  extendLineage,
  findCommonAncestorHandoffs,
  isLineConsistent,
  mergeLineage,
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

it('keeps the first handoff first, and each line once at its furthest position', () => {
  const merged = mergeLineage(tipLineage(tip('A1', 'B5', 'C2')), tip('D3', 'B4', 'C6', 'A1'))
  expect(merged.ancestry).toEqual(['B5', 'D3', 'C6'].map(handoff))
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

it.each([null, tip('A7', 'B1'), tip('B2', 'C1')])(
  'accepts what a publisher builds on %o',
  parent => {
    const merged = tip('D3', 'B9')
    const extended = extendLineage('new', 'A', parent)
    const placed = { id: 'new', parent: parent?.reference ?? null }
    expect(isLineConsistent({ ...placed, ...extended })).toBe(true)
    expect(isLineConsistent({ ...placed, ...extended, merged: merged.reference })).toBe(false)
    const settled = { ...placed, ...mergeLineage(extended, merged), merged: merged.reference }
    expect(isLineConsistent(settled)).toBe(true)
  },
)
