import { mapPage } from '../tests/lib/map-page'
import { record } from './lib/record'

export default () =>
  record('map-pin', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'map'],
    open: '/map',
    async prepare(hand, page) {
      const { canvas, ready, button } = mapPage(page)
      await ready()
      const box = (await canvas.boundingBox())!
      const at = (x: number, y: number) => ({ x: box.x + x * box.width, y: box.y + y * box.height })
      await hand.click(button('Terrain'))
      await page.getByRole('slider', { name: 'Brush radius' }).fill('110')
      await hand.stroke(
        at(0.38, 0.42),
        at(0.6, 0.38),
        at(0.64, 0.5),
        at(0.42, 0.54),
        at(0.52, 0.46),
      )
    },
    async act(hand, page) {
      const { canvas, button } = mapPage(page)
      const box = (await canvas.boundingBox())!
      await hand.click(button('Interactive'))
      await hand.click(button('Concept pins'))
      await hand.click(button('Emberhaven'))
      const pin = { x: box.x + box.width * 0.5, y: box.y + box.height * 0.45 }
      await hand.stroke(pin)
      await hand.rest()
      await hand.stroke(pin)
      await hand.pointAt(page.getByRole('link', { name: 'Go to concept' }))
    },
  })
