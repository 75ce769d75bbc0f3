import type { ReactNode } from 'react'
import type { SidebarSectionId } from './sidebar-section-id'

type SidebarSectionPanelProps = {
  readonly section: SidebarSectionId
  /** Lies over the panel in place for as long as it is looked at. */
  readonly preview: boolean
  /** Leaves some of the panel below it in view. */
  readonly compactPreview?: boolean
  /** Another panel lies over it. */
  readonly obscured?: boolean
  readonly hidden?: boolean
  readonly leaving?: boolean
  readonly children: ReactNode
}

export const SidebarSectionPanel = ({
  section,
  preview,
  compactPreview = false,
  obscured = false,
  hidden = false,
  leaving = false,
  children,
}: SidebarSectionPanelProps) => (
  <div
    className="sidebar-panel"
    data-sidebar-section-panel={section}
    data-sidebar-preview={preview}
    data-compact={compactPreview || undefined}
    data-hidden={hidden || undefined}
    data-leaving={leaving || undefined}
    aria-hidden={obscured || hidden || leaving || undefined}
    inert={obscured || hidden || leaving}
  >
    <div className="sidebar-panel-body">{children}</div>
  </div>
)
