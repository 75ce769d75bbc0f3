/*
 * Films a note being written in the inspector of a concept.
 */
import { record } from './lib/record'

export default () =>
  record('notes', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters'],
    open: 'Rook',
    async act(hand, page) {
      const inspector = page.getByRole('complementary', { name: 'Inspector' })
      await hand.click(inspector.getByRole('tab', { name: 'Notes' }))
      await hand.click(inspector.getByRole('button', { name: 'Create Note' }).first())
      // Typing goes to whatever has the focus, so this waits until the new note's own text box has
      // it.
      await page
        .getByRole('textbox', { name: 'Write a note' })
        .and(page.locator(':focus'))
        .waitFor()
      await hand.type('Who taught him the fog’s name?')
      await hand.rest()
    },
  })
