import { record } from './lib/record'

export default () =>
  record('welcome', {
    folder: 'tutorial',
    story: null,
    async act(hand, page) {
      await hand.click(page.getByRole('button', { name: 'New project' }))
      await page.getByLabel('Edit project name').waitFor()
      await page.getByLabel('Edit project name').fill('')
      await hand.type('The Fog Pilot')
      await hand.press('Enter')
      await hand.rest(1)
    },
  })
