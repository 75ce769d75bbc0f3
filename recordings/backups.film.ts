/*
 * Films a backup being made, from the rail's Settings link to the confirmation.
 */
import { record } from './lib/record'

export default () =>
  record('backups', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters'],
    async act(hand, page) {
      await hand.click(page.locator('.rail').getByRole('link', { name: 'Settings' }))
      await hand.click(page.getByText('Backups & Sync'))
      await hand.rest()
      await hand.click(page.getByRole('button', { name: 'Create backup' }))
      // Waiting here keeps the film from ending before the message is seen.
      await page.getByText('Backup created.').waitFor()
      await hand.rest(1)
    },
  })
