import type { ReactNode } from 'react'
import { part } from './part'

/** Rows of a label and a number. */
export const FigureList = part('dl', 'figure-list', 'grid grid-cols-1 gap-1.5')

type FigureRowProps = { readonly label: ReactNode; readonly children: ReactNode }

export const FigureRow = ({ label, children }: FigureRowProps) => (
  <div className="flex items-center justify-between gap-4">
    <dt className="flex min-w-0 items-center gap-2 text-muted-foreground">{label}</dt>
    <dd className="text-end font-semibold tabular-nums">{children}</dd>
  </div>
)

/** The small square that ties a label to its part of a chart. */
export const SeriesSwatch = ({ color }: { readonly color?: string }) => (
  <span
    aria-hidden="true"
    className="size-2 flex-none rounded-[2px]"
    style={{ background: color }}
  />
)
