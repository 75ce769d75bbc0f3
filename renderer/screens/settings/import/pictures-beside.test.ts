/*
 * Checks where findPictureIn looks for a picture, seen from the text /Notes/ebb.md.
 */
import { expect, it } from 'vitest'
import { findPictureIn } from './pictures-beside'

const chosen = (path: string) => ({
  path,
  file: new File([], path.split('/').at(-1)!, { type: path.endsWith('.md') ? '' : 'image/png' }),
})

// Nothing lies at /Notes/lost, so the name decides: there is one bay.jpg, which is taken, but two
// quay.jpg, so neither is.
it.each([
  ['img/quay.jpg', '/Notes/img/quay.jpg'],
  ['../Pictures/The%20quay.png', '/Pictures/The quay.png'],
  ['100%.png', '/Notes/100%.png'],
  ['lost/bay.jpg', '/Old/bay.jpg'],
  ['lost/quay.jpg', undefined],
  ['ebb.md', undefined],
])('finds the picture %j at %s', (source, path) => {
  const files = [
    '/Notes/img/quay.jpg',
    '/Old/img/quay.jpg',
    '/Old/bay.jpg',
    '/Pictures/The quay.png',
    '/Notes/100%.png',
    '/Notes/ebb.md',
  ].map(chosen)
  const expected = files.find(file => file.path === path)?.file
  expect(findPictureIn(files)('/Notes/ebb.md', source)).toBe(expected)
})
