/*
 * Checks that markers take their labels from today's names and note text, and that pins whose
 * concept or note is missing get no marker.
 */
import { doc, text } from '@shared/content/testing/documents'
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
  // The snapshot differs from the name in `names`, so a label built from the snapshot would fail
  // the test.
  const hesk = { entityType: 'concept', entityId: 7, labelSnapshot: 'Tobin' }
  const content = doc({
    type: 'paragraph',
    content: [{ type: 'entityMention', attrs: hesk }, text('’s boats')],
  })
  const note = { id: 7, content } as unknown as AppNote
  // Concept 7 has no row here, yet keeps its marker, since its name is enough.
  const markers = pinMarkers(defaultMapState(), pins, {
    concepts: new Map(),
    names: { concept: { 7: 'Captain Hesk' }, segment: {}, alias: {} },
    notes: [note],
  })
  expect(markers.map(({ label }) => label)).toEqual(['Captain Hesk', 'Captain Hesk’s boats'])
})
