/*
 * Checks which label `withConceptNames` gives a region, and that it returns existing objects when
 * nothing it depends on has changed.
 */
import type { CurrentNames } from '@shared/content/entity-mentions'
import { expect, test } from 'vitest'
import { defaultMapState } from '../state/defaults'
import { addElement } from '../state/layer-edits'
import { createRegionRecord } from '../state/regions'
import { withConceptNames } from './draw-regions'

const corners = [0, 9].map(x => ({ x, y: 0 })).concat({ x: 9, y: 9 })

test('a region wears the name of today of its concept, and the stored one once that is gone for good', () => {
  const state = addElement(
    'regions',
    createRegionRecord(corners, '#d64545', 4, 'Marsh'),
  )(defaultMapState())
  const labelAmong = (names: CurrentNames['concept']) =>
    withConceptNames(state, names).layers.regions[0]!.label
  expect(labelAmong({ 4: 'Salt Marsh' })).toBe('Salt Marsh')
  expect(labelAmong({})).toBe('Marsh')

  const renamed = { 4: 'Fen' }
  const panned = { ...state, view: { ...state.view, zoom: 2 } }
  // `toBe` compares identity: a new view with the same `renamed` object must yield the very same
  // layers.
  expect(withConceptNames(panned, renamed).layers).toBe(withConceptNames(state, renamed).layers)
  // A name equal to the stored label changes nothing, so the state itself comes back.
  expect(withConceptNames(state, { 4: 'Marsh' })).toBe(state)
})
