/*
 * Films a project being created and then given a banner image.
 */
import { record } from './lib/record'
import { beginProject } from './lib/scenes'

export default () =>
  record('welcome', {
    folder: 'tutorial',
    story: null,
    async act(hand, page) {
      await beginProject(hand, page)
      await hand.click(page.getByRole('button', { name: 'Edit project banner image' }))
      // `nth` counts from 0, so this is the third picture in the dialog.
      await hand.click(page.getByRole('dialog').locator('img').nth(2))
      await hand.click(page.getByRole('button', { name: 'Confirm' }))
      await hand.rest(1)
    },
  })
