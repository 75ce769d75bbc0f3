import { TopBarLayout } from '@pages/foundation/kit/top-bar'
import type { ReactNode } from 'react'
import './top-bar.css'

type DocumentTopBarProps = {
  readonly leading: ReactNode
  readonly breadcrumb: ReactNode
  readonly actions: ReactNode
}

/** The bar above an open document. It gives up what it can as its pane gets narrower. */
export const DocumentTopBar = (props: DocumentTopBarProps) => (
  <header data-testid="page-topbar" className="document-top-bar topbar-scroll-border">
    <TopBarLayout compact className="topbar-borderless" {...props} />
  </header>
)
