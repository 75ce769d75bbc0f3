/*
 * Fills the place of the section rows with a failure notice that can refetch, or with grey shapes
 * announced as loading.
 */
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { Skeleton } from '@pages/foundation/kit/loading/skeleton'
import { useTranslation } from '@pages/foundation/texts/translate'

type Props = {
  /**
   * Limited to what is used here, so that query results of any data type fit.
   */
  readonly query: { readonly isError: boolean; readonly refetch: () => unknown }
  readonly className?: string
}

/** Stands in for the sections while their visibility is loading, or could not be loaded. */
export function SectionsPlaceholder({ query, className = '' }: Props) {
  const { t } = useTranslation()
  if (query.isError) {
    return (
      <InlineLoadFailure
        queries={[query]}
        text={t('sidebar.customisation.loadError')}
        className={className}
      />
    )
  }
  // Reached whenever there is no error, so the caller decides when loading is over and stops
  // rendering this.
  return (
    <div
      role="status"
      aria-label={t('sidebar.customisation.loading')}
      className={`loading-place grid gap-2 ${className}`}
    >
      <Skeleton className="h-16" />
      <Skeleton className="h-6" />
      <Skeleton className="h-6" />
    </div>
  )
}
