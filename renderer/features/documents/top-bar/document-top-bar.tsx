import { TopBarLayout } from '@pages/foundation/kit/top-bar'
import type { KeyboardEvent, ReactNode } from 'react'
import './top-bar.css'

type DocumentTopBarProps = {
  readonly leading: ReactNode
  readonly breadcrumb: ReactNode
  readonly actions: ReactNode
  readonly onKeyDown?: (event: KeyboardEvent<HTMLElement>) => void
}

/** The bar above an open document. In a narrow pane it drops what matters least. */
export const DocumentTopBar = ({ onKeyDown, ...props }: DocumentTopBarProps) => (
  // biome-ignore lint/a11y/noStaticElementInteractions: the keys are pressed on its buttons
  <header
    data-testid="page-topbar"
    className="document-top-bar topbar-scroll-border"
    onKeyDown={onKeyDown}
  >
    <TopBarLayout compact className="topbar-borderless" {...props} />
  </header>
)
