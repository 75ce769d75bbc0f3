/*
 * Checks how a tree is turned into rows, where something can be dropped between two of them, and
 * which lines are drawn beside them. The tests share one small tree and list its rows afresh, so
 * none depends on another. Rows are picked by name and results are written as short strings.
 */
import { expect, test } from 'vitest'
import { linesBeside, shareOfPath } from './tree-lines'
import { lineageOf, listTreeRows, slotsBetween, type TreeRow } from './tree-rows'

type Item = { readonly name: string; readonly children?: readonly Item[] }

const leaf = (name: string): Item => ({ name })
const book: readonly Item[] = [
  leaf('epigraph'),
  { name: 'one', children: [leaf('dawn'), { name: 'deep', children: [leaf('well')] }] },
  { name: 'two', children: [leaf('dusk')] },
  leaf('notes'),
]

const rowsWith = (closed: readonly string[] = []) =>
  listTreeRows<Item>({
    // The listing asks for the top level with null. A leaf yields an empty array, since the caller
    // reads the answer's length and loops over it.
    childrenOf: parent => (parent ? (parent.children ?? []) : book),
    isOpen: ({ name, children }) => (children ? !closed.includes(name) : undefined),
  })
/**
 * Names in the book are unique, so the first match is the row meant.
 */
const find = (rows: readonly TreeRow<Item>[], name: string) =>
  rows.find(row => row.item.name === name)!

test('what lies in closed folders has no rows', () => {
  expect(rowsWith(['one']).map(row => `${row.level} ${row.item.name}`)).toEqual([
    '0 epigraph',
    '0 one',
    '0 two',
    '1 dusk',
    '0 notes',
  ])
})

// In the fourth case, `well` is child 0 of `deep`, so the slot behind it is 1. `deep` is child 1
// of `one`, giving 2, and `one` is child 1 of the top, giving 2 again. The walk ends there because
// `two` has the same parent.
test.each<[string | undefined, string | undefined, string[]]>([
  [undefined, 'epigraph', ['top 0']],
  ['epigraph', 'one', ['top 1']],
  ['one', 'dawn', ['one 0']],
  ['well', 'two', ['deep 1', 'one 2', 'top 2']],
  ['notes', undefined, ['top 4']],
])('between %s and %s one can drop at %j', (above, below, expected) => {
  // Both rows must come from one listing: parents are compared by identity, and a second listing
  // would make new objects.
  const rows = rowsWith()
  const at = (name?: string) => (name ? find(rows, name) : undefined)
  const slots = slotsBetween(at(above), at(below))
  expect(slots.map(({ parent, index }) => `${parent?.item.name ?? 'top'} ${index}`)).toEqual(
    expected,
  )
})

test('the path runs from the top to the open row, and nowhere else', () => {
  const rows = rowsWith()
  const path = lineageOf(find(rows, 'well'))
  const drawn = rows.map(row =>
    linesBeside(row, shareOfPath(row, path))
      .map(({ level, kind }) => `${kind} ${level}`)
      .join(', '),
  )
  expect(drawn).toEqual([
    'path 0', // epigraph
    'plain 0, turn 0', // one
    'plain 0, path 1', // dawn
    'plain 0, turn 1', // deep
    'plain 0, turn 2', // well
    'plain 0', // two
    'plain 0', // dusk
    '', // notes
  ])
})
