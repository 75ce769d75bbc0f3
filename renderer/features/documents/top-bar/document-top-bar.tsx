import { TopBarLayout } from '@pages/foundation/kit/top-bar'
import type { ReactNode } from 'react'
import './top-bar.css'

type DocumentTopBarProps = {
  readonly leading: ReactNode
  readonly breadcrumb: ReactNode
  readonly actions: ReactNode
}

/** The bar above an open document. In a narrow pane it drops what matters least. */
export const DocumentTopBar = (props: DocumentTopBarProps) => (
  <header data-testid="page-topbar" className="document-top-bar topbar-scroll-border">
    <TopBarLayout compact className="topbar-borderless" {...props} />
  </header>
)
