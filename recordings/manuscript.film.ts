import { manuscriptPanel } from '../tests/lib/make-manuscript'
import { record } from './lib/record'

export default () =>
  record('manuscript', {
    folder: 'tutorial',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters'],
    async act(hand, page) {
      const panel = manuscriptPanel(page)
      await hand.click(page.getByRole('button', { name: 'Open manuscript view' }))
      await hand.click(page.getByRole('button', { name: 'Create manuscript' }))
      const row = (name: string) => panel.locator('.manuscript-row-body', { hasText: name })
      await hand.click(panel.getByRole('button', { name: 'Add Body' }))
      await hand.click(page.getByRole('menuitem', { name: 'Add segment' }))
      await hand.click(page.getByRole('menuitem', { name: 'Nine Bells', exact: true }))
      await row('Nine Bells').waitFor()
      const next = page.locator('.sidebar-area').getByText('The Ship That Answered')
      await hand.drag(next, row('Nine Bells'), { x: 90, y: 34 })
      await row('The Ship That Answered').waitFor()
      await hand.rest(1)
    },
  })
