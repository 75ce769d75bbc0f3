/*
 * Films dim mode being switched on in a chapter and the caret moving between paragraphs.
 */
import { record } from './lib/record'

export default () =>
  record('focus', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters'],
    open: 'Nine Bells',
    async act(hand, page) {
      await hand.click(page.getByRole('button', { name: 'Editor settings' }))
      await hand.click(page.getByRole('switch', { name: 'Dim mode' }))
      await hand.press('Escape')
      const paragraphs = page.locator('main .tiptap p')
      // Second paragraph, then third: two stops are needed to show the focus moving.
      await hand.click(paragraphs.nth(1))
      await hand.rest()
      await hand.click(paragraphs.nth(2))
      await hand.press('End')
      await hand.type(' The fog said nothing.')
    },
  })
