/*
 * Checks the placement and width of the panel from an unmeasured screen down to one narrower than
 * the panel's usual minimum.
 */
import { expect, test } from 'vitest'
import { placeInspector } from './inspector-placement'

// A screen of 750 leaves 750 - 384 = 366, enough to dock; 700 leaves 316, less than 320, so the
// panel covers the page.
test.each([
  [null, 400, 'docked', 400],
  [784, 400, 'docked', 400],
  [750, 400, 'docked', 366],
  [700, 400, 'overlay', 400],
  [600, 200, 'docked', 200],
  [500, 200, 'overlay', 320],
  [300, 200, 'overlay', 300],
])('in a screen of %j px a panel of %j px is %s and %j px wide', (host, chosen, place, width) => {
  const bounds = { minWidth: 160, maxWidth: 600 }
  expect(placeInspector(host, chosen, bounds)).toMatchObject({ placement: place, width })
})
