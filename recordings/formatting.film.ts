/*
 * Films a paragraph being set in italics and a divider being added through the slash menu.
 */
import { record } from './lib/record'

export default () =>
  record('formatting', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters'],
    open: 'Nine Bells',
    async act(hand, page) {
      const text = page.locator('main .tiptap p').nth(2)
      await hand.click(text, { times: 3 })
      const toolbar = page.getByRole('toolbar', { name: 'Formatting' })
      await hand.click(toolbar.getByRole('button', { name: 'Italic' }))
      await hand.rest()
      // End drops the selection; otherwise Enter would replace the selected paragraph.
      await hand.press('End')
      await hand.press('Enter')
      await hand.type('/divi')
      await hand.click(page.getByRole('option', { name: 'Divider' }))
    },
  })
