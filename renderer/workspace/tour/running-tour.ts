type Tour = {
  readonly isActive: () => boolean
  readonly getActiveIndex: () => number | undefined
  readonly moveTo: (step: number) => void
}

/** The guided tour, once it has been started. Its code loads only then. */
let tour: Tour | undefined

export const announceTour = (started: Tour) => {
  tour = started
}

/** The steps after the tour's reader has created something. */
export const TOUR_STEP_AFTER = { newProject: 2, newConcept: 9 } as const

/** Lets a running tour go on to a step; never back, should the writer be faster. */
export function advanceTour(step: number): void {
  if (tour?.isActive() && (tour.getActiveIndex() ?? step) < step) tour.moveTo(step)
}
