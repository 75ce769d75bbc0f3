/*
 * Films a date attribute being added to Rook and filled in through the date picker, and ends on
 * the Chronology view.
 */
import { record } from './lib/record'

export default () =>
  record('chronology', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'dates'],
    open: 'Rook',
    async act(hand, page) {
      await hand.click(page.getByRole('button', { name: 'Add attribute' }))
      await hand.type('Born')
      const draft = page.locator('[data-draft]')
      await hand.click(draft.getByRole('button', { name: 'Kind of value' }))
      await hand.click(page.getByRole('menuitemradio', { name: 'Date' }))
      await hand.click(draft.getByRole('button', { name: 'Save' }))
      await hand.click(page.getByRole('button', { name: 'Choose a date' }))
      await hand.click(page.getByTitle('Choose month and year'))
      // Empties the field outside the hand's clock, so that 1371 does not join a year already
      // there.
      await page.getByRole('textbox', { name: 'Jump to year' }).fill('')
      await hand.type('1371')
      const months = page.getByRole('listbox', { name: 'Month' })
      // Picks the month by typing its first letters, again without the hand, so it takes next to
      // no film time.
      await months.pressSequentially('First')
      await months.press('Enter')
      // Days of neighbouring months are left out and `nth` counts from 0, so this is the twelfth
      // day.
      await hand.click(page.locator('.day-cell:not([data-outside])').nth(11))
      await hand.click(page.getByRole('button', { name: 'No end' }))
      await hand.rest()
      await hand.click(page.locator('.rail').getByRole('button', { name: 'Chronology' }))
      await hand.rest(1.5)
    },
  })
