/*
 * Checks when a concept type gets its parent's name as a hint.
 */
import { expect, test } from 'vitest'
import { typeHint } from './concept-types'

test('types of one name are told apart by the type that they lie in', () => {
  const types = [
    { id: 1, name: 'North', parent_type_id: null },
    { id: 2, name: 'South', parent_type_id: null },
    { id: 3, name: 'Towns', parent_type_id: 1 },
    { id: 4, name: 'towns', parent_type_id: 2 },
    { id: 5, name: 'Towns', parent_type_id: null },
    { id: 6, name: 'Inns', parent_type_id: 2 },
  ]
  // Types 3 and 4 share a name apart from case; type 5 has no parent to name, and the name of type
  // 6 is unique.
  const hints = types.map(type => typeHint(type, types))
  expect(hints).toEqual([undefined, undefined, 'North', 'South', undefined, undefined])
})
