/*
 * Films a passage of a chapter being made into a segment of its own.
 */
import { record } from './lib/record'

export default () =>
  record('scenes', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters'],
    open: 'Nine Bells',
    async act(hand, page) {
      const text = page.locator('main .tiptap').first()
      const paragraph = text.getByRole('paragraph').last()
      // Three clicks select the whole last paragraph, the words the new segment is named after.
      // The toolbar acts on this selection.
      await hand.click(paragraph, { times: 3 })
      const toolbar = page.getByRole('toolbar', { name: 'Formatting' })
      await hand.click(toolbar.getByRole('button', { name: 'Create' }))
      await hand.click(page.getByRole('menuitem', { name: 'Create segment from selection' }))
      // The name must not be typed before its field has the focus.
      await page.getByPlaceholder('Segment name').and(page.locator(':focus')).waitFor()
      await hand.type('You Are Late')
      await hand.press('Enter')
    },
  })
