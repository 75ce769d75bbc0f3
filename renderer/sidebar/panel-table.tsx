import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { pageAt } from '@pages/workspace/pages/page-at'
import type { PageId } from '@pages/workspace/pages/page-table'
import type { ComponentType } from 'react'
import { ProjectPanel } from './project/project-panel'
import { SettingsSidebar } from './settings/settings-sidebar'

function OpenProjectPanel() {
  const projectId = useOpenProjectId()
  return projectId && <ProjectPanel projectId={projectId} />
}

/** It brings all help pages along, to search in them. */
const DocsSidebar = onDemand(
  () => import('./help/docs-sidebar'),
  module => module.DocsSidebar,
)

/**
 * What the sidebar shows beside a page. A panel has the id of its page, which gets a button at the foot
 * of the rail, in this order. Every other page shows the project.
 */
export const sidebarPanels = {
  project: OpenProjectPanel,
  docs: DocsSidebar,
  settings: SettingsSidebar,
} satisfies Partial<Record<PageId | 'project', ComponentType>>

export type SidebarSectionId = keyof typeof sidebarPanels

const hasPanel = (id: string): id is SidebarSectionId => id in sidebarPanels

export function sidebarSectionAt(path: string): SidebarSectionId {
  const id = pageAt(path)?.page.id
  return id && hasPanel(id) ? id : 'project'
}

export const pagesWithPanels = Object.keys(sidebarPanels)
  .filter(hasPanel)
  .filter(id => id !== 'project')
