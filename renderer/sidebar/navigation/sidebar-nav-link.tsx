/*
 * Draws one sidebar row as a link to a page, with an icon and a name.
 */
import {
  SidebarItem,
  SidebarItemButton,
  SidebarItemIcon,
  SidebarItemLabel,
} from '@pages/foundation/kit/sidebar/sidebar-item'
import { PageLink } from '@pages/workspace/navigation'
import type { ReactNode } from 'react'

interface SidebarNavLinkProps {
  to: string
  /**
   * Marks the row visually and announces it as the current page; when false, the attribute is left
   * off altogether.
   */
  active: boolean
  icon: ReactNode
  name: string
  className?: string
}

export const SidebarNavLink = ({ to, active, icon, name, className }: SidebarNavLinkProps) => (
  <SidebarItem variant="nav" className={className}>
    <SidebarItemButton
      active={active}
      render={<PageLink to={to} aria-current={active ? 'page' : undefined} />}
    >
      <SidebarItemIcon>{icon}</SidebarItemIcon>
      <SidebarItemLabel name={name} />
    </SidebarItemButton>
  </SidebarItem>
)
