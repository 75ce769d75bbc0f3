import { mapPage } from '../tests/lib/map-page'
import { record } from './lib/record'

export default () =>
  record('map', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'map'],
    open: '/map',
    async act(hand, page) {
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
      await hand.click(button('Sprites'))
      const library = page.getByRole('region', { name: 'Sprite library' })
      await hand.click(library.getByRole('button').first())
      for (const place of [at(0.42, 0.4), at(0.5, 0.38), at(0.58, 0.42)]) await hand.stroke(place)
      await hand.press('r')
      for (const place of [at(0.42, 0.52), at(0.5, 0.48), at(0.58, 0.53)]) await hand.stroke(place)
      await hand.press('Enter')
    },
  })
