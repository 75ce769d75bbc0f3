/*
 * Films an open concept getting its context: a new type, an alias and an attribute, each typed and
 * confirmed with Enter.
 */
import { record } from './lib/record'

export default () =>
  record('concept-context', {
    folder: 'documentation',
    story: ['pilot'],
    open: 'Rook',
    async act(hand, page) {
      await hand.click(page.getByRole('combobox', { name: 'Type', exact: true }))
      await hand.type('Character')
      await hand.press('Enter')
      await hand.click(page.getByRole('button', { name: 'Create type' }))
      await hand.click(page.getByRole('button', { name: 'Add an alias' }))
      await hand.type('the Fog Pilot')
      await hand.press('Enter')
      await hand.click(page.getByRole('button', { name: 'Add attribute' }))
      await hand.type('Occupation')
      // Tab leads from the attribute's name to its value, so the pointer can stay still.
      await hand.press('Tab')
      await hand.type('Harbour pilot')
      await hand.press('Enter')
    },
  })
