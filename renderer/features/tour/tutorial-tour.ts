import { translate } from '@pages/foundation/texts/translate'
import { announceTour } from '@pages/workspace/tour/running-tour'
import { waymark } from './engine/waymark'
import { tutorialSteps } from './tutorial-steps'
import './tutorial-tour.css'

const tutorialTour = waymark({
  steps: tutorialSteps(() => tutorialTour.destroy()),
  allowClose: false,
  overlayColor: '#000000',
  overlayOpacity: 0.5,
  smoothScroll: true,
  // the palette, or a question of the program, must stay within reach, and what is typed for a page to come
  allowedElements: '.dialog, .command-dialog, .popup.menu, [data-typed-ahead]',
  popoverClass: 'larkspine-tutorial-popover',
  nextBtnText: translate('common.next'),
  prevBtnText: translate('common.previous'),
  doneBtnText: translate('tour.done'),
  skipHint: translate('tour.skipHint'),
  waitHint: translate('tour.waitHint'),
  skipMissingElement: true,
})

/** Leads a new writer to a first scene and a first character. */
export function startTutorialTour(): void {
  announceTour(tutorialTour)
  tutorialTour.drive()
}
