/*
 * Gives the sections of the calendar editor their common shell and a few small shared parts.
 * SectionFrame chooses between three outcomes in a fixed order: a failed read shows its error with
 * a retry, a read that is still loading shows the loading text, and otherwise the header and the
 * content appear. The other components keep no state and only wrap what they are given in markup.
 */
import { Button, type ButtonProps } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import type { ReactNode } from 'react'

export type SectionProps = { readonly projectId: number }

/**
 * The part of a query result that the frame needs. The type is structural, so a whole query result
 * fits as well as what useCalendar returns besides the calendar.
 */
type Reading = {
  readonly isLoading: boolean
  readonly error: Error | null
  readonly refetch: () => unknown
}

type SectionFrameProps = {
  readonly title: string
  readonly description: string
  readonly loadingText: string
  /** The queries that the section shows; until all have answered, nothing can be edited. */
  readonly reads: readonly Reading[]
  readonly actions?: ReactNode
  readonly children: ReactNode
}

export function SectionFrame({
  title,
  description,
  loadingText,
  reads,
  actions,
  children,
}: SectionFrameProps) {
  // Errors come before loading, so a failed read shows even while another is pending. If several
  // have failed, the first in the order of reads is shown, and the retry fetches only that one.
  const failed = reads.find(read => read.error)
  if (failed) return <LoadFailure error={failed.error} onRetry={failed.refetch} />
  if (reads.some(read => read.isLoading))
    return (
      <p role="status" className="loading-place m-auto text-muted-foreground">
        {loadingText}
      </p>
    )
  // The header keeps its height, while min-h-0 lets the grid shrink below the height of its
  // content, so that the content scrolls and the title stays in view.
  return (
    <>
      <header className="flex flex-none flex-wrap items-center gap-2 py-4 ps-8 pe-14">
        <div className="min-w-28 flex-1">
          <h2 className="font-medium font-serif text-xl">{title}</h2>
          <p className="text-muted-foreground text-xs">{description}</p>
        </div>
        {actions && <div className="flex flex-wrap gap-2">{actions}</div>}
      </header>
      <div className="grid min-h-0 grid-cols-1 content-start gap-8 overflow-y-auto px-8 pt-1 pb-8">
        {children}
      </div>
    </>
  )
}

/**
 * The props are spread after the size, so a caller can override it.
 */
export const AddButton = ({ children, ...props }: ButtonProps) => (
  <Button size="sm" {...props}>
    <Glyph name="plus" />
    {children}
  </Button>
)

export const EmptyNote = ({
  title,
  children,
}: {
  readonly title: string
  readonly children?: ReactNode
}) => (
  <div className="py-6 text-center text-muted-foreground">
    <p className="text-base">{title}</p>
    {children && <p className="text-xs">{children}</p>}
  </div>
)

type BlockProps = {
  readonly title: string
  readonly description?: string
  readonly children: ReactNode
}

export const Block = ({ title, description, children }: BlockProps) => (
  <section className="grid grid-cols-1 gap-3">
    <header>
      <h3 className="font-medium font-serif text-lg">{title}</h3>
      {description && <p className="text-muted-foreground">{description}</p>}
    </header>
    {children}
  </section>
)

/**
 * The index counts from zero: index 0 shows 1. The fixed width keeps the fields behind the numbers
 * aligned.
 */
export const RowNumber = ({ index }: { readonly index: number }) => (
  <span className="w-5 flex-none text-end text-muted-foreground text-xs tabular-nums">
    {index + 1}
  </span>
)
