import { expect, it } from 'vitest'
import { toFileName, toFileNameWithExtension } from './file-name'

it.each([
  ['  Old harbour \n map ', 'Old-harbour-map'],
  ['a/b\\c:d*e?f"g<h>i|j', 'a-b-c-d-e-f-g-h-i-j'],
  ['../../etc/passwd', 'etc-passwd'],
  ['CON', 'fallback'],
  ['con.txt', 'fallback'],
  ['.con', 'fallback'],
  ['concerto', 'concerto'],
  ['...', 'fallback'],
  ['', 'fallback'],
  ['a'.repeat(300), 'a'.repeat(120)],
  ['🐚'.repeat(130), '🐚'.repeat(63)],
])('makes %j storable everywhere', (value, expected) => {
  expect(toFileName(value, 'fallback')).toBe(expected)
})

it.each([
  ['Sketch.PNG', 'Sketch.png'],
  ['photo.jpg', 'photo.jpg.png'],
  ['.png', 'picture.png'],
])('gives %j its extension once', (value, expected) => {
  expect(toFileNameWithExtension(value, 'picture', '.png')).toBe(expected)
})
