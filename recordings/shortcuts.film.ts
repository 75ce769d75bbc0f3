/*
 * Films the program being used by keyboard shortcuts.
 */
import { record } from './lib/record'

export default () =>
  record('shortcuts', {
    folder: 'documentation',
    story: ['pilot', 'details', 'city', 'habitation', 'chapters'],
    async act(hand, page) {
      // Playwright turns `ControlOrMeta` into Meta on macOS and Control elsewhere, so the film can
      // be recorded on either.
      await hand.press('ControlOrMeta+p')
      await hand.type('bells')
      await hand.rest()
      await hand.click(page.getByRole('option').first())
      await hand.rest()
      await hand.press('ControlOrMeta+Shift+s')
      await hand.press('ControlOrMeta+Shift+s')
      await hand.press('ControlOrMeta+1')
      await hand.rest()
    },
  })
