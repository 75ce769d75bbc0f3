import { manuscriptPanel } from '../tests/lib/make-manuscript'
import { record } from './lib/record'

export default () =>
  record('reading', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters', 'manuscript'],
    async prepare(hand, page) {
      await hand.click(page.getByRole('button', { name: 'Open manuscript view' }))
      await manuscriptPanel(page).getByText('Nine Bells').waitFor()
    },
    async act(hand, page) {
      const panel = manuscriptPanel(page)
      await hand.click(panel.locator('.manuscript-row-body', { hasText: 'Nine Bells' }))
      await page.locator('.pag-line').first().waitFor()
      await hand.rest(1)
      await hand.click(page.getByRole('button', { name: 'Page', exact: true }))
      await hand.click(page.getByRole('button', { name: 'Next page' }))
      await hand.rest(1)
    },
  })
