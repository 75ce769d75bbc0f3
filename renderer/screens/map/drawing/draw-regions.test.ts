import type { ConceptRow } from '@pages/foundation/data/concepts/concepts'
import { expect, test } from 'vitest'
import { defaultMapState } from '../state/defaults'
import { addElement } from '../state/layer-edits'
import { createRegionRecord } from '../state/regions'
import { withConceptNames } from './draw-regions'

const corners = [0, 9].map(x => ({ x, y: 0 })).concat({ x: 9, y: 9 })
const conceptsNamed = (name: string) =>
  new Map([[4, { concepts: { id: 4, name } } as unknown as ConceptRow]])

test('a region wears the name of today of its concept, and the stored one while that is in the trash', () => {
  const state = addElement(
    'regions',
    createRegionRecord(corners, '#d64545', 4, 'Marsh'),
  )(defaultMapState())
  const labelAmong = (concepts: ReadonlyMap<number, ConceptRow>) =>
    withConceptNames(state, concepts).layers.regions[0]!.label
  expect(labelAmong(conceptsNamed('Salt Marsh'))).toBe('Salt Marsh')
  expect(labelAmong(new Map())).toBe('Marsh')

  const renamed = conceptsNamed('Fen')
  const panned = { ...state, view: { ...state.view, zoom: 2 } }
  expect(withConceptNames(panned, renamed).layers).toBe(withConceptNames(state, renamed).layers)
  expect(withConceptNames(state, conceptsNamed('Marsh'))).toBe(state)
})
