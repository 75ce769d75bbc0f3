/*
 * Films a manuscript getting a running footer and then being exported as PDF. `openManuscript`
 * runs before the camera, so the film starts with the panel ready.
 */
import { manuscriptPanel } from '../tests/lib/make-manuscript'
import { record } from './lib/record'
import { manuscriptRow, openManuscript } from './lib/scenes'

export default () =>
  record('export', {
    folder: 'tutorial',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters', 'manuscript'],
    prepare: openManuscript,
    async act(hand, page) {
      const panel = manuscriptPanel(page)
      await hand.click(panel.getByRole('button', { name: 'Body rules' }))
      await hand.click(page.getByRole('switch', { name: 'Running footer' }))
      // Closes the rules before the next click goes to a row of the manuscript.
      await hand.press('Escape')
      await hand.click(manuscriptRow(page, 'Nine Bells'))
      // Holds the film until at least one line has been laid out.
      await page.locator('.pag-line').first().waitFor()
      await hand.rest(1)
      await hand.click(panel.getByRole('button', { name: 'Export' }))
      await hand.click(page.getByRole('menuitem', { name: 'Export as PDF' }))
      await hand.rest(1)
    },
  })
