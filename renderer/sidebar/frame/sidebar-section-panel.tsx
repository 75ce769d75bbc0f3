import type { ReactNode } from 'react'
import type { SidebarSectionId } from '../panel-table'

type SidebarSectionPanelProps = {
  readonly section: SidebarSectionId
  /** Lies over the panel in place for as long as it is looked at. */
  readonly preview: boolean
  /** Another panel lies over it. */
  readonly obscured?: boolean
  readonly leaving?: boolean
  readonly children: ReactNode
}

export const SidebarSectionPanel = ({
  section,
  preview,
  obscured = false,
  leaving = false,
  children,
}: SidebarSectionPanelProps) => (
  <div
    className="sidebar-panel"
    data-sidebar-section-panel={section}
    data-sidebar-preview={preview}
    data-leaving={leaving || undefined}
    aria-hidden={obscured || leaving || undefined}
    inert={obscured || leaving}
  >
    <div className="sidebar-panel-body">{children}</div>
  </div>
)
