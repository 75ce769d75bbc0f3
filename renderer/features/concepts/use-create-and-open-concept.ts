import { useCreateConcept } from '@pages/foundation/data/concepts/concepts'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useGoTo } from '@pages/workspace/navigation'
import { advanceTour, TOUR_STEP_AFTER } from '@pages/workspace/tour/running-tour'
import { textFocusRequestAtom } from '@pages/workspace/typing/text-focus'
import { withTypingBuffered } from '@pages/workspace/typing/typed-ahead'
import { entityPath } from '@shared/content/entity-path'
import { useSetAtom } from 'jotai'

const pathOf = ({ id }: { readonly id: number }) => entityPath('concept', id)

/** Returns a function that makes a concept in a type, or without one, and opens it. */
export function useCreateAndOpenConcept(projectId: number | null) {
  const goTo = useGoTo()
  const requestTextFocus = useSetAtom(textFocusRequestAtom)
  const { mutateAsync: create } = useCreateConcept(projectId)
  return (typeId: number | null = null) =>
    attempt(async () => {
      const path = pathOf(await withTypingBuffered(() => create({ typeId }), pathOf))
      requestTextFocus({ path, selectsTitle: true })
      await goTo(path)
      advanceTour(TOUR_STEP_AFTER.newConcept)
    })
}
