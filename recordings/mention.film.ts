/*
 * Films a plain name in a chapter being replaced by a mention of the concept.
 */
import { record } from './lib/record'

export default () =>
  record('mention', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters'],
    open: 'Nine Bells',
    async act(hand, page) {
      const first = page.locator('main .tiptap p').first()
      // A double click this close to the paragraph's corner selects its first word, 'Rook', which
      // Backspace then removes.
      await hand.click(first, { position: { x: 18, y: 10 }, times: 2 })
      await hand.press('Backspace')
      await hand.type('@Rook')
      await hand.click(page.getByRole('option', { name: /^Rook/ }))
      await hand.click(page.getByRole('option', { name: /^Concept name/ }))
      await hand.rest()
      await hand.pointAt(page.locator('main [data-entity-mention]').first())
      await hand.rest(1)
    },
  })
