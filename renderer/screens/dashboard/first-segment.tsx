import { queryKeys } from '@pages/foundation/data/query-keys'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { toast } from '@pages/foundation/kit/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import { useMutation, useQueryClient } from '@tanstack/react-query'

function useWriteFirstSegment(projectId: number) {
  const client = useQueryClient()
  const goTo = useGoTo()
  const { t } = useTranslation()
  return useMutation({
    mutationFn: () => window.api.createSegment(projectId),
    onSuccess: async ({ id }) => {
      await client.invalidateQueries({ queryKey: queryKeys.projectData(projectId) })
      await goTo(`/segments/${id}`)
    },
    onError: () => {
      toast.error(t('dashboard.firstSegment.failed'))
    },
  })
}

/** In a book without a word there is one thing to do. */
export function FirstSegment({ projectId }: { projectId: number }) {
  const { t } = useTranslation()
  const { mutate: write, isPending } = useWriteFirstSegment(projectId)
  return (
    <div className="mx-auto mt-4 grid max-w-md justify-items-center gap-6 text-center">
      <p className="text-base text-balance text-muted-foreground">
        {t('dashboard.firstSegment.description')}
      </p>
      <Button size="lg" disabled={isPending} onClick={() => write()}>
        <Glyph name="plus" />
        {t('dashboard.firstSegment.write')}
      </Button>
    </div>
  )
}
