/*
 * Films a chapter being read in the manuscript and its pages being turned.
 */
import { record } from './lib/record'
import { manuscriptRow, openManuscript } from './lib/scenes'

export default () =>
  record('reading', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters', 'manuscript'],
    prepare: openManuscript,
    async act(hand, page) {
      await hand.click(manuscriptRow(page, 'Nine Bells'))
      // The rest begins once a line is there to be seen.
      await page.locator('.pag-line').first().waitFor()
      await hand.rest(1)
      // Without `exact` this name would match 'Next page' as well.
      await hand.click(page.getByRole('button', { name: 'Page', exact: true }))
      await hand.click(page.getByRole('button', { name: 'Next page' }))
      await hand.rest(1)
    },
  })
