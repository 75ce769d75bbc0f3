import { queryKeys } from '@pages/foundation/data/query-keys'
import { toast } from '@pages/foundation/kit/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import { useSelectProject } from '@pages/workspace/open-project'
import { useMutation, useQueryClient } from '@tanstack/react-query'

/** Makes an empty book on the given shelf, or on the default one, and opens it. */
export function useCreateProject() {
  const client = useQueryClient()
  const selectProject = useSelectProject()
  const goTo = useGoTo()
  const { t } = useTranslation()
  return useMutation({
    mutationKey: ['createProject'],
    mutationFn: (shelfId: number | null | undefined) => window.api.createProject(shelfId),
    onSuccess: async project => {
      await selectProject(project.id)
      await goTo('/dashboard')
      await client.invalidateQueries({ queryKey: queryKeys.projects() })
    },
    onError: () => {
      toast.error(t('overview.library.createStoryError'))
    },
  })
}
