/*
 * Films the first steps in a project without content: a folder, a segment with its text inside it,
 * and a type.
 */
import { record } from './lib/record'

export default () =>
  record('scene', {
    folder: 'tutorial',
    story: [],
    async act(hand, page) {
      const add = page.getByRole('button', { name: 'Open folder add menu' }).first()
      await hand.click(add)
      await hand.click(page.getByRole('menuitem', { name: 'New folder' }))
      await hand.type('Part One')
      await hand.press('Enter')
      const folder = page.getByRole('treeitem', { name: 'Part One', exact: true })
      await hand.pointAt(folder)
      // Sought within the row of 'Part One', so the segment lands in that folder and not beside
      // it.
      await hand.click(folder.getByRole('button', { name: 'Open folder add menu' }))
      await hand.click(page.getByRole('menuitem', { name: 'New segment' }))
      const text = page.getByRole('textbox', { name: 'New Segment', exact: true })
      // Selects the whole placeholder heading, so that the typed name takes its place. Enter then
      // leads on to the text.
      await hand.click(text.getByRole('heading'), { times: 3 })
      await hand.type('Nine Bells')
      await hand.press('Enter')
      await hand.type('Rook smelt the fog before anyone else.')
      await hand.click(page.getByRole('button', { name: 'Open type add menu' }).first())
      await hand.click(page.getByRole('menuitem', { name: 'Create type' }))
      await hand.type('Character')
      await hand.press('Enter')
    },
  })
