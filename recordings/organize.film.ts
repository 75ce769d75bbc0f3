/*
 * Films two chapters being moved about in the tree by dragging.
 */
import { record } from './lib/record'

export default () =>
  record('organize', {
    folder: 'tutorial',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters', 'folders'],
    // The chapters lie in a folder, and their rows can be dragged only while it is expanded.
    prepare: (hand, page) => hand.click(page.getByRole('button', { name: 'Expand all folders' })),
    async act(hand, page) {
      const row = (name: string) => page.getByRole('treeitem', { name, exact: true })
      await hand.drag(row('The Ship That Answered'), row('Nine Bells'), { x: 70, y: 2 })
      await hand.drag(row('Nine Bells'), row('Old versions'), { x: 80, y: 14 })
      await hand.rest(1)
    },
  })
