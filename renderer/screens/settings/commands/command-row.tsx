/*
 * Lays out one row of the commands page: the name fills the free width and the children follow at
 * the end.
 */
import type { ReactNode } from 'react'

type CommandRowProps = {
  readonly name: ReactNode
  readonly testId?: string
  /** The keys, or what to type. */
  readonly children: ReactNode
}

export const CommandRow = ({ name, testId, children }: CommandRowProps) => (
  <div data-testid={testId} className="flex min-h-10 items-center gap-1">
    <span className="flex min-w-0 flex-1 items-center gap-2 pe-4">{name}</span>
    {children}
  </div>
)
