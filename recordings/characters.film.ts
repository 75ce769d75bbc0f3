/*
 * Films a mention and a line of dialogue being typed at the end of a chapter, then shows the
 * dialogue in the inspector's Voices tab.
 */
import { record } from './lib/record'

export default () =>
  record('characters', {
    folder: 'tutorial',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters'],
    open: 'Nine Bells',
    async act(hand, page) {
      // The click only puts the caret somewhere in the last paragraph; End and Enter then open a
      // new one below it.
      await hand.click(page.locator('main .tiptap p').last())
      await hand.press('End')
      await hand.press('Enter')
      await hand.type('@Rook')
      await hand.click(page.getByRole('option', { name: /^Rook/ }))
      await hand.click(page.getByRole('option', { name: /^Concept name/ }))
      await hand.type(' rang the bell once more.')
      await hand.press('Enter')
      await hand.type('“Who is there?”')
      // Tab is meant for this suggestion, so it must be on screen before the key is pressed.
      await page.getByRole('status', { name: /^Suggested speaker/ }).waitFor()
      await hand.rest()
      await hand.press('Tab')
      await hand.click(
        page.locator('main').getByRole('button', { name: 'Show or hide the inspector' }),
      )
      await hand.click(page.getByRole('tab', { name: 'Voices' }))
      await page.getByText('Dialogue in the order of the text').waitFor()
      await hand.rest(1)
    },
  })
