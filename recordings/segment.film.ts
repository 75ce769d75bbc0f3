/*
 * Films a segment being created, named and begun.
 */
import { record } from './lib/record'

export default () =>
  record('segment', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city'],
    async act(hand, page) {
      await hand.click(page.getByRole('button', { name: 'Open folder add menu' }).first())
      await hand.click(page.getByRole('menuitem', { name: 'New segment' }))
      const text = page.getByRole('textbox', { name: 'New Segment', exact: true })
      // With the placeholder heading selected as a whole, typing replaces it; Enter then moves
      // from the heading to the text.
      await hand.click(text.getByRole('heading'), { times: 3 })
      await hand.type('Nine Bells')
      await hand.press('Enter')
      await hand.type('Rook smelt the fog before anyone else in Emberhaven could see it.')
    },
  })
