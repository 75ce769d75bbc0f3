import { LoadingPlace } from '../kit/loading/page-skeleton'
import { Skeleton } from '../kit/loading/skeleton'
import { useTranslation } from '../texts/translate'

/** The excerpt of a preview card, or what stands in its place while there is none. */
export function PreviewExcerpt({ text, isLoading }: { text: string; isLoading: boolean }) {
  const { t } = useTranslation()
  if (text || !isLoading) return text || t('sidebar.preview.empty')
  return (
    <LoadingPlace className="grid gap-2 py-1">
      <Skeleton className="h-3 w-full" />
      <Skeleton className="h-3 w-3/4" />
    </LoadingPlace>
  )
}
