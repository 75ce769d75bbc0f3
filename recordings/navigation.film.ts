/*
 * Films a tour of the rail, from Settings to Help and back to the study.
 */
import { record } from './lib/record'

export default () =>
  record('navigation', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters'],
    async act(hand, page) {
      // Pointed at but not clicked, so the view stays as it is.
      await hand.pointAt(page.getByRole('button', { name: 'Gallery' }))
      await hand.click(page.locator('.rail').getByRole('link', { name: 'Settings' }))
      await hand.rest()
      await hand.click(page.locator('.rail').getByRole('link', { name: 'Help' }))
      await hand.rest()
      await hand.click(page.locator('.rail').getByRole('button', { name: 'Study' }))
      await hand.rest()
    },
  })
