import type { ReactNode } from 'react'

/** What has gone wrong. It appears below what was pressed, in a small window below its edge. */
export const SetupAlert = ({ children }: { readonly children: ReactNode }) => (
  <p ref={scrollIntoWindow} role="alert" className="setup-error">
    {children}
  </p>
)

/** A ref for what has just appeared. */
export const scrollIntoWindow = (element: HTMLElement | null) =>
  element?.scrollIntoView({ block: 'nearest' })
