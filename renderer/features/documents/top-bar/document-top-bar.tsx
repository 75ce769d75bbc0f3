import { TopBarLayout } from '@pages/foundation/kit/top-bar'
import type { KeyboardEvent, ReactNode } from 'react'
import './top-bar.css'

type DocumentTopBarProps = {
  readonly leading: ReactNode
  readonly breadcrumb: ReactNode
  readonly actions: ReactNode
  /** Not called for the menus and dialogs that open from the bar. */
  readonly onKeyDown: (event: KeyboardEvent<HTMLElement>) => void
}

/** The bar above an open document. In a narrow pane it drops what matters least. */
export const DocumentTopBar = ({ onKeyDown, ...props }: DocumentTopBarProps) => (
  // biome-ignore lint/a11y/noStaticElementInteractions: the keys are pressed on its buttons
  <header
    data-testid="page-topbar"
    className="document-top-bar topbar-scroll-border"
    onKeyDown={event => event.currentTarget.contains(event.target as Node) && onKeyDown(event)}
  >
    <TopBarLayout compact className="topbar-borderless" {...props} />
  </header>
)
