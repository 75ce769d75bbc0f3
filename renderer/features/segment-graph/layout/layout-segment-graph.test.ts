/*
 * Checks the layout as a whole, from an outline built by small helpers to the positions, keys and
 * links that come out. The expected numbers follow from the card sizes and gaps in the layout
 * modules, so a changed constant there shows up here. Positions are read by card key, which ends
 * in a colon when the card needs no segment to tell it apart.
 */
import { doc, node, paragraph } from '@shared/content/testing/documents'
import { expect, it } from 'vitest'
import { sharedArea, sizeOf } from '../../graphs/box'
import { imageCardSize, treeCardSize } from './card-sizes'
import { boxOf, canStorePosition } from './graph-cards'
import { layoutSegmentGraph } from './layout-segment-graph'
import { type FolderNode, findMatches, type SegmentNode, type TaskNode } from './outline-tree'
import type { TreeView } from './tree-layout'

const folder = (id: number, ...children: FolderNode['children']) =>
  ({ type: 'folder', id, name: `Part ${id}`, children }) as unknown as FolderNode

/**
 * Gives the lists that the layout reads as empty arrays, so that a test names only the fields it
 * is about.
 */
const segment = (id: number, fields: object = {}) => {
  const lists = { labels: [], images: [], relatedConcepts: [], relatedSegments: [], children: [] }
  return {
    type: 'segment',
    id,
    name: `Chapter ${id}`,
    ...lists,
    ...fields,
  } as unknown as SegmentNode
}

const task = (id: number, content = doc()) => ({ type: 'task', id, content }) as TaskNode

/**
 * Starts with everything unfolded and nothing stored; a test overrides just the part of the view
 * it needs.
 */
const layout = (root: FolderNode, view: Partial<TreeView> = {}) =>
  layoutSegmentGraph(root, { collapsed: new Set(), expandedNotes: [], stored: new Map(), ...view })

// A lone folder of 240 by 128 gets a margin of 40 on each side. Two children of 240 with a gap of
// 28 span 508, which puts their centres at -134 and 134. The two tag rows make the segment 200
// high, so the row lies at 64 + 36 + 100 = 200.
it('centres siblings under their parent, in a row below the tallest card above', () => {
  expect(sizeOf(layout(folder(0)).bounds)).toEqual({ width: 320, height: 208 })
  const labels = [{ name: 'a'.repeat(30) }, { name: 'b'.repeat(30) }]
  const { cards } = layout(folder(0, folder(1), segment(1, { labels })))
  expect(cards.get('folder:1:')).toMatchObject({ x: -134, y: 200 })
  expect(cards.get('segment:1:')).toMatchObject({ x: 134, y: 200, height: 200 })
})

it('lets tasks follow a moved segment, and keeps a new card off the moved ones', () => {
  // Segment 1 is stored exactly where segment 2 would land. Segment 2 therefore moves to 254 + 28
  // + 120 = 402, and its copy of the task goes along.
  const stored = new Map([['segment:1:', { x: 134, y: 190 }]])
  const root = folder(0, segment(1, { children: [task(5)] }), segment(2, { children: [task(5)] }))
  const { cards } = layout(root, { stored })
  expect(boxOf(cards.get('task:5:')!)).toMatchObject({ left: 14, top: 190 + 122 + 36 })
  expect(cards.get('segment:2:')?.x).toBe(402)
  expect(cards.get('task:5:segment:2')?.x).toBe(402)
})

it('gives each segment in view its copy of a shared image, and stores only reference images', () => {
  const withImage = (id: number) => segment(id, { images: [{ id: 7, isReference: id === 1 }] })
  const root = folder(0, withImage(1), withImage(2), folder(1, withImage(3)))
  // This key has no segment in it, so it belongs to an image with a single card. Two segments in
  // view share the image here, and the stored place is not used for either copy.
  const stored = new Map([['image:7:', { x: 9000, y: 0 }]])
  const { cards } = layout(root, { collapsed: new Set(['folder:1']), stored })
  const images = [...cards.values()].filter(card => card.kind === 'image')
  expect(images.map(card => [card.key, card.sharedUseCount, canStorePosition(card)])).toEqual([
    ['image:7:segment:1', 2, true],
    ['image:7:segment:2', 2, false],
  ])
  expect(images.some(({ x }) => x === 9000)).toBe(false)
})

// Concepts of types 1, 2 and 1 form two cards per segment, hence ten for five segments.
it('places side cards where they cover nothing', () => {
  const crowded = (id: number) =>
    segment(id, {
      children: [task(id)],
      images: [1, 2, 3].map(image => ({ id: id * 10 + image })),
      relatedConcepts: [1, 2, 1].map((type, at) => ({
        relationship_type_id: type,
        relationship_id: id * 10 + at,
      })),
    })
  const cards = [...layout(folder(0, ...[1, 2, 3, 4, 5].map(crowded))).cards.values()]
  expect(cards.filter(({ kind }) => kind === 'relationship')).toHaveLength(10)
  const covered = cards.filter(a => cards.some(b => a !== b && sharedArea(boxOf(a), boxOf(b)) > 0))
  expect(covered).toEqual([])
})

// Both segments list the same relationship, yet only the entry of source segment 1 may draw it.
// The search does reach the segment inside the folder.
it('links two related segments once, and only while both are in view', () => {
  const relatedSegments = [{ relationship_id: 4, source_segment_id: 1, target_segment_id: 2 }]
  const root = folder(
    0,
    segment(1, { relatedSegments }),
    folder(1, segment(2, { relatedSegments })),
  )
  const related = (collapsed: string[]) =>
    layout(root, { collapsed: new Set(collapsed) }).links.filter(({ kind }) => kind === 'related')
  expect([related([]).length, related(['folder:1']).length]).toEqual([1, 0])
  expect(findMatches(root, ' CHAPTER ')).toHaveLength(2)
})

// A line holds 35 characters, or 32 inside a list item: 100 characters make three lines in a
// paragraph and four in a list.
it.each([
  [paragraph('a'.repeat(30)), false, 60],
  [paragraph('a'.repeat(100)), false, 108],
  [node('bulletList', node('listItem', paragraph('a'.repeat(100)))), false, 132],
  [paragraph('a'.repeat(350)), false, 158],
  [paragraph('a'.repeat(350)), true, 302],
])('estimates the height of note %#', (block, isExpanded, height) => {
  expect(treeCardSize(task(1, doc(block)), isExpanded).height).toBe(height)
})

it.each([
  [336, 158, { width: 168, height: 79 }],
  [20, 10, { width: 168, height: 84 }],
  [null, null, { width: 140, height: 100 }],
])('fits an image of %s by %s', (width, height, size) => {
  expect(imageCardSize({ width, height } as SegmentNode['images'][number])).toMatchObject(size)
})
