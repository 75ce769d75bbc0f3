/*
 * Films a new tag being created and put on a chapter.
 */
import { record } from './lib/record'

export default () =>
  record('tags', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters'],
    open: 'Nine Bells',
    async act(hand, page) {
      await hand.click(page.getByRole('button', { name: 'Add tag...' }))
      await hand.type('Revise')
      // The menu item quotes the typed name, so both have to change together.
      await hand.click(page.getByRole('menuitem', { name: 'Create "Revise"' }))
      await hand.click(page.getByRole('button', { name: 'Create tag' }))
      await hand.rest()
    },
  })
