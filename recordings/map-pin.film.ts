/*
 * Films a concept being pinned to a map whose island was painted beforehand.
 */
import { mapPage } from '../tests/lib/map-page'
import { record } from './lib/record'
import { paintIsland } from './lib/scenes'

export default () =>
  record('map-pin', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'map'],
    open: '/map',
    prepare: paintIsland,
    async act(hand, page) {
      const { canvas, button } = mapPage(page)
      const box = (await canvas.boundingBox())!
      await hand.click(button('Interactive'))
      await hand.click(button('Concept pins'))
      await hand.click(button('Emberhaven'))
      // Halfway across and 45 percent down, which lies within the painted coast.
      const pin = { x: box.x + box.width * 0.5, y: box.y + box.height * 0.45 }
      await hand.stroke(pin)
      await hand.rest()
      // The same point again now meets the pin, and the link to its concept is pointed at next.
      await hand.stroke(pin)
      await hand.pointAt(page.getByRole('link', { name: 'Go to concept' }))
    },
  })
