/*
 * Films a chapter getting its context in the inspector: first a note, then a relationship to the
 * concept that tells it, by a type created in the same dialog.
 */
import { record } from './lib/record'

export default () =>
  record('scene-context', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters'],
    open: 'Nine Bells',
    // The button toggles, so this counts on the inspector being hidden at first. It is a plain
    // click, without the hand.
    prepare: (_hand, page) =>
      page.locator('main').getByRole('button', { name: 'Show or hide the inspector' }).click(),
    async act(hand, page) {
      const inspector = page.getByRole('complementary', { name: 'Inspector' })
      await hand.click(inspector.getByRole('button', { name: 'Create Note' }))
      // The text that follows goes to the focused element, so the new note must have the focus
      // first.
      await page
        .getByRole('textbox', { name: 'Write a note' })
        .and(page.locator(':focus'))
        .waitFor()
      await hand.type('Let the reader hear the bell before Rook does.')
      await hand.rest()
      await hand.click(inspector.getByRole('button', { name: 'Add Relationship' }))
      await hand.click(page.getByRole('combobox', { name: 'Relationship type' }))
      await hand.type('Viewpoint')
      await hand.press('Enter')
      const dialog = page.getByRole('dialog')
      // `nth` counts from 0: these are the second and third text boxes of the dialog, for the two
      // directions of the type.
      await hand.click(dialog.getByRole('textbox').nth(1))
      await hand.type('told by')
      await hand.click(dialog.getByRole('textbox').nth(2))
      await hand.type('tells')
      await hand.click(dialog.getByRole('button', { name: 'Create type' }))
      await hand.click(page.getByRole('combobox', { name: 'Concept or segment to link' }))
      await hand.type('Rook')
      await hand.click(page.getByRole('option', { name: 'Rook' }))
      await hand.click(dialog.getByRole('button', { name: 'Save' }))
    },
  })
