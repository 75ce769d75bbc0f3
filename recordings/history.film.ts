/*
 * Films a new type, Event, being created in the sidebar, and then a first concept of that type
 * with a name and an opening sentence.
 */
import { record } from './lib/record'

export default () =>
  record('history', {
    folder: 'tutorial',
    story: ['pilot', 'details', 'city', 'habitation'],
    open: 'Rook',
    async act(hand, page) {
      await hand.click(page.getByRole('button', { name: 'Open type add menu' }).first())
      await hand.click(page.getByRole('menuitem', { name: 'Create type' }))
      await hand.type('Event')
      await hand.press('Enter')
      const type = page.getByRole('treeitem', { name: 'Event', exact: true })
      // `click` waits for its target to be visible before it moves, so a button that shows only
      // under the pointer needs the pointer on its row first.
      await hand.pointAt(type)
      await hand.click(type.getByRole('button', { name: 'Open type add menu' }))
      await hand.click(page.getByRole('menuitem', { name: 'Create concept' }))
      const text = page.getByRole('textbox', { name: 'New Concept', exact: true })
      // Selects the whole heading, so that typing replaces it.
      await hand.click(text.getByRole('heading'), { times: 3 })
      await hand.type('The Night of Nine Bells')
      await hand.press('Enter')
      await hand.type('All bells of Emberhaven rang at once, and nobody had touched them.')
    },
  })
