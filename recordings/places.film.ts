/*
 * Films a type being created, and then a concept of that type with a name and a description.
 */
import { record } from './lib/record'

export default () =>
  record('places', {
    folder: 'documentation',
    story: ['pilot', 'details'],
    open: 'Rook',
    async act(hand, page) {
      await hand.click(page.getByRole('button', { name: 'Open type add menu' }).first())
      await hand.click(page.getByRole('menuitem', { name: 'Create type' }))
      await hand.type('City')
      await hand.press('Enter')
      const type = page.getByRole('treeitem', { name: 'City', exact: true })
      await hand.pointAt(type)
      // The button is sought inside the row of the new type, so that the concept is made under it.
      await hand.click(type.getByRole('button', { name: 'Open type add menu' }))
      await hand.click(page.getByRole('menuitem', { name: 'Create concept' }))
      const text = page.getByRole('textbox', { name: 'New Concept', exact: true })
      // Three clicks select the whole placeholder heading, and typing replaces it.
      await hand.click(text.getByRole('heading'), { times: 3 })
      await hand.type('Emberhaven')
      await hand.press('Enter')
      await hand.type('A port of nine bells and no lighthouse.')
    },
  })
