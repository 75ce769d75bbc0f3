import type { ReactNode } from 'react'
import { mergeClassNames } from './class-names'
import type { PartProps } from './part'

export const TopBarGroup = ({ className, ...props }: PartProps<'div'>) => (
  <div
    data-topbar-group=""
    className={mergeClassNames('topbar-group topbar-scroll-border', className)}
    {...props}
  />
)

interface TopBarLayoutProps {
  leading?: ReactNode
  breadcrumb?: ReactNode
  actions?: ReactNode
  className?: string
  /** Lets the breadcrumb have all the room while the screen is narrow. */
  compact?: boolean
  /** Hangs the groups from the edge above. */
  notch?: boolean
}

/** The bar above a screen; its middle stays in the middle as long as the sides let it. */
export const TopBarLayout = ({
  leading,
  breadcrumb,
  actions,
  className,
  compact = false,
  notch = false,
}: TopBarLayoutProps) => (
  <div
    data-bar=""
    className={mergeClassNames(
      'top-bar',
      compact && 'top-bar-compact',
      notch && 'top-bar-notch',
      className,
    )}
  >
    <div className="flex justify-start">
      {leading && (
        <TopBarGroup className={mergeClassNames('gap-1', notch && 'topbar-corner-start')}>
          {leading}
        </TopBarGroup>
      )}
    </div>
    <div className="flex min-w-0 justify-center">
      <TopBarGroup className={mergeClassNames('max-w-full min-w-0', notch && 'topbar-notch')}>
        {breadcrumb}
      </TopBarGroup>
    </div>
    <div className="flex justify-end gap-2">
      {actions && (
        <TopBarGroup className={mergeClassNames(notch && 'topbar-corner-end')}>
          {actions}
        </TopBarGroup>
      )}
    </div>
  </div>
)
