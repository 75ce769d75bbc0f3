/*
 * Films Rook being connected through the shared `relateToCity` scene; the callback types the
 * connection's name as read from either end.
 */
import { record } from './lib/record'
import { relateToCity } from './lib/scenes'

export default () =>
  record('connections', {
    folder: 'tutorial',
    story: ['pilot', 'details', 'city'],
    open: 'Rook',
    act: (hand, page) =>
      relateToCity(hand, page, 'Habitation', async () => {
        await hand.click(page.getByPlaceholder('e.g. Parent of'))
        await hand.type('lives in')
        await hand.click(page.getByPlaceholder('e.g. Child of'))
        await hand.type('home of')
      }),
  })
