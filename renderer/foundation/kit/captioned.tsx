import type { ReactNode } from 'react'

/** A caption over a control that has its own accessible name. */
export const Captioned = ({
  caption,
  children,
}: {
  readonly caption: string
  readonly children: ReactNode
}) => (
  <div className="grid grid-cols-1 content-start gap-1">
    <span className="text-muted-foreground text-xs">{caption}</span>
    {children}
  </div>
)
