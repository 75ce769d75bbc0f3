/*
 * Provides the layout of a dashboard section and the states of a query inside it. The two are
 * independent: a section can hold any content, and `QueryContent` can stand without a section.
 */
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { Skeleton } from '@pages/foundation/kit/loading/skeleton'
import { part } from '@pages/foundation/kit/part'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'

/**
 * The automatic end margin pushes the actions beside the heading to the far side of the row.
 */
export const SectionHeading = part(
  'h2',
  'section-heading',
  'me-auto font-serif text-lg font-medium',
)

type DashboardSectionProps = {
  /**
   * Serves as the visible heading and as the accessible name of the section.
   */
  readonly title: string
  readonly actions?: ReactNode
  readonly isBusy?: boolean
  readonly children: ReactNode
}

export const DashboardSection = ({ title, actions, isBusy, children }: DashboardSectionProps) => (
  <section aria-label={title} aria-busy={isBusy} className="grid grid-cols-1 content-start gap-4">
    <div className="flex min-h-7 flex-wrap items-center gap-2">
      <SectionHeading>{title}</SectionHeading>
      {actions}
    </div>
    {children}
  </section>
)

type QueryContentProps<Data> = {
  readonly query: UseQueryResult<Data>
  readonly failureText: string
  /** Sizes the skeleton. */
  readonly skeletonClassName: string
  readonly children: (data: Data) => ReactNode
}

/** A skeleton, a failure with its retry, or the data. */
export function QueryContent<Data>({
  query,
  failureText,
  skeletonClassName,
  children,
}: QueryContentProps<Data>) {
  const { t } = useTranslation()
  // Comes first, so a failed refetch shows the failure even if older data is still cached.
  if (query.isError) return <InlineLoadFailure queries={[query]} text={failureText} />
  // Past both checks the data is present, and it stays on screen during a background refetch.
  if (!query.isPending) return children(query.data)
  return (
    <div role="status" aria-label={t('common.loading')} className="loading-place">
      <Skeleton className={skeletonClassName} />
    </div>
  )
}
