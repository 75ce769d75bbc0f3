import { record } from './lib/record'

export default () =>
  record('project', {
    folder: 'documentation',
    story: null,
    async act(hand, page) {
      await hand.click(page.getByRole('button', { name: 'New project' }))
      await page.getByLabel('Edit project name').waitFor()
      await hand.rest()
      await page.getByLabel('Edit project name').fill('')
      await hand.type('The Fog Pilot')
      await hand.press('Enter')
    },
  })
