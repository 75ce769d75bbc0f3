/** What the sidebar shows: the open project, or the list of the settings. */
export type SidebarSectionId = 'project' | 'settings'

export const sidebarSectionAt = (path: string): SidebarSectionId =>
  path.startsWith('/settings') ? 'settings' : 'project'
