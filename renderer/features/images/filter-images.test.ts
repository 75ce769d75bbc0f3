import { expect, test } from 'vitest'
import { aspectClassOf, filterImages, type SelectableImage } from './filter-images'

test.each([
  [1600, 900, 'landscape'],
  [1800, 1000, 'panoramic'],
  [1000, 1000, 'square'],
  [1049, 1000, 'square'],
  [949, 1000, 'portrait'],
  [0, 1000, null],
  [null, null, null],
])('%j by %j is %j', (width, height, aspect) => {
  expect(aspectClassOf(width, height)).toBe(aspect)
})

const image = (name: string, label?: string, width = 10): SelectableImage => ({
  id: 1,
  name,
  thumbnail_url: null,
  width,
  height: 10,
  labels: label ? [{ id: 7, name: label, color: null, scope: 'image' }] : [],
})

test.each([
  [{ text: ' sea ', aspect: null }, ['Harbour', 'The sea wall']],
  [{ text: '', aspect: 'panoramic' }, ['The sea wall']],
  [{ text: 'coast', aspect: 'square' }, ['Coast']],
  [{ text: '', aspect: null, labelIds: [7, 8], labelLogic: 'OR' }, ['Harbour']],
  [{ text: '', aspect: null, labelIds: [7, 8], labelLogic: 'AND' }, []],
] as const)('%j leaves %j', (filter, names) => {
  const images = [image('Harbour', 'Seaside'), image('Coast'), image('The sea wall', undefined, 20)]
  expect(filterImages(images, filter).map(({ name }) => name)).toEqual(names)
})
