/*
 * Films a first concept being created in an empty story, then named and described.
 */
import { record } from './lib/record'

export default () =>
  record('concept', {
    folder: 'documentation',
    story: [],
    async act(hand, page) {
      await hand.click(page.getByRole('button', { name: 'Open type add menu' }).first())
      await hand.click(page.getByRole('menuitem', { name: 'Create concept' }))
      const heading = page.getByRole('textbox', { name: 'New Concept', exact: true })
      // Three clicks select the whole heading, so the name replaces what stands there.
      await hand.click(heading.getByRole('heading'), { times: 3 })
      await hand.type('Rook')
      await hand.press('Enter')
      await hand.type('A harbour pilot who can call the fog. He never asks what the ships carry.')
    },
  })
