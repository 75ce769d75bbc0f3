import { record } from './lib/record'

export default () =>
  record('connections', {
    folder: 'tutorial',
    story: ['pilot', 'details', 'city'],
    open: 'Rook',
    async act(hand, page) {
      const dialog = page.getByRole('dialog')
      await hand.click(page.getByRole('button', { name: 'Add Relationship' }).first())
      await hand.click(page.getByRole('combobox', { name: 'Relationship type' }))
      await hand.type('Habitation')
      await hand.press('Enter')
      await hand.click(dialog.getByPlaceholder('e.g. Parent of'))
      await hand.type('lives in')
      await hand.click(dialog.getByPlaceholder('e.g. Child of'))
      await hand.type('home of')
      await hand.click(dialog.getByRole('button', { name: 'Create type' }))
      await hand.click(page.getByRole('combobox', { name: 'Concept or segment to link' }))
      await hand.type('Ember')
      await hand.click(page.getByRole('option', { name: 'Emberhaven' }))
      await hand.click(dialog.getByRole('button', { name: 'Save' }))
      await hand.rest(1)
    },
  })
