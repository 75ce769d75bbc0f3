import { translate } from '@pages/foundation/texts/translate'
import type { AdvanceOn, StepPopover, WaymarkStep } from './engine/types'

/** How long an element may be gone from the page before the tour goes on without it. */
const GONE_AFTER_MS = 8000

const anchor = (name: string) => `[data-tutorial="${name}"]`

const at = (
  element: string,
  popover: StepPopover,
  more: Omit<WaymarkStep, 'element' | 'popover'> = {},
): WaymarkStep => ({
  element,
  popover,
  // on a slow computer a book may take long to open, and no step may be skipped
  waitForElement: Number.POSITIVE_INFINITY,
  waitForRemovedElement: GONE_AFTER_MS,
  // elements that are only explained must not open menus below the overlay
  disableActiveInteraction: !more.advanceOn,
  ...more,
})

/** For a step about what has just been made: the button that made it is gone. */
const withoutPreviousStep: Pick<StepPopover, 'disableButtons'> = { disableButtons: ['previous'] }

/** The reader types into the new text, and continues with Next. */
const typesHere = { disableActiveInteraction: false }

const enterKey: AdvanceOn = {
  event: 'keydown',
  when: (_element, _step, { event }) => (event as KeyboardEvent).key === 'Enter',
}

/**
 * From an empty workspace to a first scene and a first character. `TOUR_STEP_AFTER` names two of them by
 * their position.
 */
export const tutorialSteps = (endTour: () => void): readonly WaymarkStep[] => [
  {
    popover: {
      title: translate('tour.welcome.title'),
      description: translate('tour.welcome.description'),
      nextBtnText: translate('tour.welcome.begin'),
      prevBtnText: translate('tour.welcome.decline'),
      disableButtons: [],
      onPrevClick: endTour,
    },
  },
  at(
    anchor('new-project'),
    {
      title: translate('tour.project.title'),
      description: translate('tour.project.description'),
      instruction: translate('tour.project.instruction'),
    },
    { advanceOn: 'click' },
  ),
  at(
    anchor('project-name'),
    {
      ...withoutPreviousStep,
      title: translate('tour.name.title'),
      description: translate('tour.name.description'),
      instruction: translate('tour.name.instruction'),
    },
    { advanceOn: enterKey },
  ),
  at(anchor('segments'), {
    title: translate('tour.segments.title'),
    description: translate('tour.segments.description'),
  }),
  at(
    anchor('first-segment'),
    {
      title: translate('tour.scene.title'),
      description: translate('tour.scene.description'),
      instruction: translate('tour.scene.instruction'),
    },
    { advanceOn: 'click' },
  ),
  at(
    '.shell-main .tiptap',
    {
      ...withoutPreviousStep,
      title: translate('tour.writing.title'),
      description: translate('tour.writing.description'),
    },
    typesHere,
  ),
  at(
    // skipped if the panel is open already
    `${anchor('document-panel')}[aria-expanded="false"]`,
    {
      title: translate('tour.panel.title'),
      description: translate('tour.panel.description'),
      instruction: translate('tour.panel.instruction'),
    },
    { advanceOn: 'click', waitForElement: 0 },
  ),
  at(`[role="tablist"]:has(${anchor('segment-notes')})`, {
    title: translate('tour.details.title'),
    description: translate('tour.details.description'),
  }),
  at(
    `${anchor('concepts')} .empty-state button`,
    {
      title: translate('tour.character.title'),
      description: translate('tour.character.description'),
      instruction: translate('tour.character.instruction'),
    },
    { advanceOn: 'click' },
  ),
  at(
    `${anchor('concept')} .tiptap`,
    {
      ...withoutPreviousStep,
      title: translate('tour.characterName.title'),
      description: translate('tour.characterName.description'),
    },
    typesHere,
  ),
  at(anchor('concept-type'), {
    ...withoutPreviousStep,
    title: translate('tour.type.title'),
    description: translate('tour.type.description'),
  }),
  at(`.disclosure-section:has(${anchor('relationships')})`, {
    title: translate('tour.relationships.title'),
    description: translate('tour.relationships.description'),
  }),
  at(anchor('dashboard-nav'), {
    title: translate('tour.study.title'),
    description: translate('tour.study.description'),
  }),
  at('.rail [data-sidebar-section="docs"]', {
    title: translate('tour.help.title'),
    description: translate('tour.help.description'),
  }),
]
