/*
 * Films a folder being created and two chapters being dragged into it.
 */
import { record } from './lib/record'

export default () =>
  record('folder', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters'],
    async act(hand, page) {
      const row = (name: string) => page.getByRole('treeitem', { name, exact: true })
      await hand.click(page.getByRole('button', { name: 'Open folder add menu' }).first())
      await hand.click(page.getByRole('menuitem', { name: 'New folder' }))
      await hand.type('Rook')
      await hand.press('Enter')
      // The story has a Rook of its own, so the name can match twice and `first()` settles on one
      // row. The drop point is counted from that row's top left corner.
      for (const name of ['Nine Bells', 'The Ship That Answered'])
        await hand.drag(row(name), row('Rook').first(), { x: 70, y: 14 })
    },
  })
