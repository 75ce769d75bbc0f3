import { manuscriptPanel } from '../tests/lib/make-manuscript'
import { record } from './lib/record'

export default () =>
  record('assembly', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters'],
    async act(hand, page) {
      const panel = manuscriptPanel(page)
      await hand.click(page.getByRole('button', { name: 'Open manuscript view' }))
      await hand.click(page.getByRole('button', { name: 'Create manuscript' }))
      for (const name of ['Nine Bells', 'The Ship That Answered']) {
        await hand.click(panel.getByRole('button', { name: 'Add Body' }))
        await hand.click(page.getByRole('menuitem', { name: 'Add segment' }))
        await hand.click(page.getByRole('menuitem', { name, exact: true }))
        await panel.locator('.manuscript-row-body', { hasText: name }).waitFor()
      }
    },
  })
