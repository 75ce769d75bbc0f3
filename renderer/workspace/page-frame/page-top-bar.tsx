import type { ReactNode } from 'react'
import { BreadcrumbNav } from './breadcrumb-nav'

export type PageTopBarItem = {
  readonly title: string
  /** Decoration, hidden from assistive technology. */
  readonly icon?: ReactNode
  readonly href?: string
  /** Makes the item a menu of these. */
  readonly children?: readonly PageTopBarItem[]
}

type PageTopBarProps = {
  readonly items: readonly PageTopBarItem[]
  readonly actions?: ReactNode
  /** Makes the last item the heading of the page. */
  readonly heading?: boolean
  readonly notch?: boolean
}

export const PageTopBar = ({ items, ...props }: PageTopBarProps) => (
  <header data-testid="page-topbar" className="@container/topbar sticky top-0 z-20">
    <BreadcrumbNav
      {...props}
      items={items.map(({ children, ...item }, at) => ({
        ...item,
        isCurrentPage: at === items.length - 1,
        siblings: children?.map(({ href = '/', title, icon }) => ({ href, title, icon })),
      }))}
    />
  </header>
)
