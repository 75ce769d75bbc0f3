import type { MapPin } from '@shared/maps/map-pin'
import type { AppNote } from '@shared/planning/note-record'
import { expect, test } from 'vitest'
import { defaultMapState } from '../state/defaults'
import { pinMarkers } from './draw-pins'

test('a note’s pin shows the words of today, and the stored ones while the note is in the trash', () => {
  const pin = { id: 1, pin_type: 'note', ref_id: 7, x: '0.5', y: '0.5', label: 'Whose boats?' }
  const labelAmong = (...notes: readonly object[]) =>
    pinMarkers(defaultMapState(), [pin as MapPin], {
      concepts: new Map(),
      conceptNames: {},
      notes: notes as AppNote[],
    })[0]!.label
  expect(labelAmong({ id: 6, content: 'Ebb' }, { id: 7, content: 'Tobin’s boats' })).toBe(
    'Tobin’s boats',
  )
  expect(labelAmong()).toBe('Whose boats?')
})

test('a concept keeps its pin in the trash, and loses it when it is deleted for good', () => {
  const pinOn = (ref_id: number) => ({
    pin_type: 'concept',
    ref_id,
    x: '0.5',
    y: '0.5',
    label: null,
  })
  const markers = pinMarkers(defaultMapState(), [pinOn(7), pinOn(8)] as MapPin[], {
    concepts: new Map(),
    conceptNames: { 7: 'Captain Hesk' },
    notes: [],
  })
  expect(markers.map(({ label }) => label)).toEqual(['Captain Hesk'])
})
