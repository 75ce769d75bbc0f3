/*
 * Films an island being painted and then set with two rows of sprites.
 */
import { mapPage } from '../tests/lib/map-page'
import { record } from './lib/record'
import { paintIsland } from './lib/scenes'

export default () =>
  record('map', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'map'],
    open: '/map',
    async act(hand, page) {
      const { button } = mapPage(page)
      // Painting belongs to the act here, and the function it returns places the sprites by the
      // same fractions as the coast.
      const at = await paintIsland(hand, page)
      await hand.click(button('Sprites'))
      const library = page.getByRole('region', { name: 'Sprite library' })
      await hand.click(library.getByRole('button').first())
      for (const place of [at(0.42, 0.4), at(0.5, 0.38), at(0.58, 0.42)]) await hand.stroke(place)
      await hand.press('r')
      // A second row of three, stroked after the key press and further down the island.
      for (const place of [at(0.42, 0.52), at(0.5, 0.48), at(0.58, 0.53)]) await hand.stroke(place)
      await hand.press('Enter')
    },
  })
