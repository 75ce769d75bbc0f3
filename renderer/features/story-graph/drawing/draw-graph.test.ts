/*
 * Checks which labels `drawGraphCanvas` writes, and when one gives way to another. Each case draws
 * the same three nodes on a fake canvas that records the text it is asked to fill. The results
 * follow from radius, focus and zoom, so moving a node can turn a case over.
 */
import { DEFAULT_GRAPH_PREFERENCES } from '@shared/planning/graph-preferences'
import { zoomIdentity } from 'd3-zoom'
import { expect, it } from 'vitest'
import type { PlacedNode } from '../layout/story-layout'
import { drawGraphCanvas, type Frame } from './draw-graph'

const nodeAt = (name: string, x: number, radius: number, ...neighbours: string[]) =>
  ({ key: name, name, x, y: 50, radius, neighbours: new Set(neighbours) }) as unknown as PlacedNode

/** Ada stands close to the larger Bo, and far from Cy. */
const ada = nodeAt('Ada', 100, 5, 'Cy')
const nodes = [ada, nodeAt('Bo', 110, 9), nodeAt('Cy', 300, 5, 'Ada')]

type Look = {
  readonly showAllLabels: boolean
  readonly focus?: PlacedNode
  readonly scale?: number
}

it.each<[string, Look, string]>([
  ['none while they are off', { showAllLabels: false }, ''],
  [
    'those of the focus and its neighbours all the same',
    { showAllLabels: false, focus: ada },
    'Ada Cy',
  ],
  ['all that cover no other', { showAllLabels: true }, 'Bo Cy'],
  ['the focus before any other', { showAllLabels: true, focus: ada }, 'Ada Cy'],
  ['all, once the writer has zoomed in', { showAllLabels: true, scale: 4 }, 'Ada Bo Cy'],
])('shows of the labels %s', (_, { showAllLabels, focus, scale = 1 }, expected) => {
  const labels: string[] = []
  // Any method does nothing, except that `fillText` keeps its text and `measureText` counts 8
  // pixels a character. At scale 1 Ada's label spans 88 to 112 across and Bo's 102 to 118, so they
  // collide; at scale 4 they span 388 to 412 and 432 to 448.
  const canvas = new Proxy({} as CanvasRenderingContext2D, {
    get: (_, name) => {
      if (name === 'measureText') return (label: string) => ({ width: 8 * label.length })
      return (label: unknown) => void (name === 'fillText' && labels.push(String(label)))
    },
    set: () => true,
  })
  const colors = { tint: String, readable: String, background: '', text: '', active: '' }
  drawGraphCanvas(
    canvas,
    {
      scene: {
        nodes: nodes.map(node => ({ node, fill: '', stroke: '' })),
        links: [],
        settings: { ...DEFAULT_GRAPH_PREFERENCES, showAllLabels },
        colors,
      },
      view: { width: 2000, height: 400 },
      transform: zoomIdentity.scale(scale),
      focus,
      emphasis: focus ? 1 : 0,
      fontFamily: 'serif',
      pictureOf: () => undefined,
    } as unknown as Frame,
    1,
  )
  // Sorted by name, since labels are drawn by rank: without a focus Bo, the largest, comes first.
  expect(labels.toSorted().join(' ')).toBe(expected)
})
