/*
 * Makes a concept, goes to its page and then advances the tour, strictly in that order, because
 * the path needs the new id. When one step rejects, the later ones are skipped.
 */
import { useCreateConcept } from '@pages/foundation/data/concepts/concepts'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useGoTo } from '@pages/workspace/navigation'
import { advanceTour, TOUR_STEP_AFTER } from '@pages/workspace/tour/running-tour'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { entityPath } from '@shared/content/entity-path'

/**
 * Serves twice: `typeMeanwhile` gets the function itself, to call with the made concept, while
 * `goTo` takes only the path.
 */
const requestFor = ({ id }: { readonly id: number }) => ({
  path: entityPath('concept', id),
  selectsTitle: true,
})

/** Returns a function that makes a concept in a type, or without one, and opens it. */
export function useCreateAndOpenConcept(projectId: number | null) {
  const goTo = useGoTo()
  const { mutateAsync: create } = useCreateConcept(projectId)
  return (typeId: number | null = null) =>
    attempt(async () => {
      const made = await typeMeanwhile(() => create({ typeId }), { into: requestFor })
      await goTo(requestFor(made).path)
      advanceTour(TOUR_STEP_AFTER.newConcept)
    })
}
