/*
 * Films a manuscript being exported as a PDF from its panel. The story brings the manuscript ready
 * made, so preparing means no more than opening it.
 */
import { manuscriptPanel } from '../tests/lib/make-manuscript'
import { record } from './lib/record'
import { openManuscript } from './lib/scenes'

export default () =>
  record('pdf', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters', 'manuscript'],
    prepare: openManuscript,
    async act(hand, page) {
      await hand.click(manuscriptPanel(page).getByRole('button', { name: 'Export' }))
      await hand.click(page.getByRole('menuitem', { name: 'Export as PDF' }))
      await hand.rest(1.5)
    },
  })
