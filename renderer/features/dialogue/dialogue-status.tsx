/*
 * Provides the status pieces of the dialogue screens: a muted paragraph for notes, a link-like
 * button to try again, and a placeholder for voices that are loading.
 */
import { Button } from '@pages/foundation/kit/button'
import { Skeleton } from '@pages/foundation/kit/loading/skeleton'
import { part } from '@pages/foundation/kit/part'
import { useTranslation } from '@pages/foundation/texts/translate'

export const DialogueNote = part('p', 'dialogue-note', 'py-1 text-xs text-muted-foreground')

/**
 * The click handler calls `onRetry` without the event, so a query's `refetch` can be passed as it
 * is and won't take the event for its options.
 */
export function DialogueRetry({ onRetry }: { readonly onRetry: () => unknown }) {
  const { t } = useTranslation()
  return (
    <Button variant="link" size="xs" className="self-start px-0" onClick={() => onRetry()}>
      {t('relationships.graph.dialogueRetry')}
    </Button>
  )
}

/**
 * Both parts are left out by default, and the four bars at the end are drawn in either case.
 * `timeline` adds three thin bars above them, `graph` a row of three circles.
 */
type SkeletonProps = { readonly graph?: boolean; readonly timeline?: boolean }

/**
 * The visually hidden text gives the status region words to announce, since the grey shapes have
 * none.
 */
export function VoicesSkeleton({ graph, timeline }: SkeletonProps) {
  const { t } = useTranslation()
  return (
    <div role="status" className="grid gap-3 py-2">
      <span className="sr-only">{t('relationships.graph.dialogueLoading')}</span>
      {timeline && [1, 2, 3].map(lane => <Skeleton key={lane} className="h-4" />)}
      {graph && (
        <div className="flex h-50 items-center justify-center gap-8">
          <Skeleton className="size-10 rounded-full" />
          <Skeleton className="size-12 rounded-full" />
          <Skeleton className="size-10 rounded-full" />
        </div>
      )}
      <Skeleton className="h-4 w-1/2" />
      <Skeleton className="h-10 w-3/4" />
      <Skeleton className="ms-auto h-10 w-3/4" />
      <Skeleton className="h-10 w-3/4" />
    </div>
  )
}
