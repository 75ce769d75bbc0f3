import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { advanceTour, TOUR_STEP_AFTER } from '@pages/workspace/tour/running-tour'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { messageOf } from '@shared/utils/message-of'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useOpenProject } from './use-open-project'

/** Null is the default shelf. */
type Create = (shelfId: number | null | undefined) => Promise<{ readonly id: number }>

function useCreation(name: string, create: Create, onOpened?: () => void) {
  const client = useQueryClient()
  const openProject = useOpenProject()
  const { t } = useTranslation()
  return useMutation({
    mutationKey: [name],
    mutationFn: create,
    onSuccess: async project => {
      await openProject(project.id)
      await refreshAfter(client, 'projectCreated')
      onOpened?.()
    },
    onError: error =>
      void toast.error(t('overview.library.createStoryError'), { description: messageOf(error) }),
  })
}

/** Makes an empty book on a shelf, and opens it. */
export const useCreateProject = () =>
  useCreation(
    'createProject',
    shelfId => typeMeanwhile(() => window.api.createProject(shelfId)),
    () => advanceTour(TOUR_STEP_AFTER.newProject),
  )

/** The same with a story in it that shows what a book can hold. */
export const useCreateTemplateProject = () =>
  useCreation('createTemplateProject', shelfId => window.api.createTemplateProject(shelfId))
