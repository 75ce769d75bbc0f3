import type { MapPin } from '@shared/maps/map-pin'
import type { AppNote } from '@shared/planning/note-record'
import { expect, test } from 'vitest'
import { defaultMapState } from '../state/defaults'
import { pinMarkers } from './draw-pins'

test('pins read as their concepts and notes do today, and go with them', () => {
  const pins = [
    { pin_type: 'concept', ref_id: 7, label: null },
    { pin_type: 'concept', ref_id: 8, label: null },
    { pin_type: 'note', ref_id: 7, label: 'Whose boats?' },
    { pin_type: 'note', ref_id: 8, label: 'Who pays?' },
  ].map(pin => ({ ...pin, x: '0.5', y: '0.5' }) as MapPin)
  const markers = pinMarkers(defaultMapState(), pins, {
    concepts: new Map(),
    conceptNames: { 7: 'Captain Hesk' },
    notes: [{ id: 7, content: 'Tobin’s boats' }] as AppNote[],
  })
  expect(markers.map(({ label }) => label)).toEqual(['Captain Hesk', 'Tobin’s boats'])
})
