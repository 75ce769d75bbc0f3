/*
 * Films the theme being changed by one click while a chapter is open.
 */
import { record } from './lib/record'

export default () =>
  record('themes', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters'],
    open: 'Nine Bells',
    async act(hand, page) {
      await hand.click(page.getByRole('button', { name: 'Change theme' }))
      await hand.rest()
    },
  })
