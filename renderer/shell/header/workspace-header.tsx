import { useProjects } from '@pages/foundation/data/projects/projects'
import { isMac } from '@pages/foundation/format/shortcuts'
import { useTranslation } from '@pages/foundation/texts/translate'
import { ThemeDropdown } from '@pages/workspace/appearance/theme-dropdown'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { WindowControls } from '@pages/workspace/window/window-controls'
import { useIsZenShown } from '@pages/workspace/window/zen-mode'
import { ConnectivityStatus } from '../connectivity/connectivity-status'
import { TabStrip } from '../tabs/tab-strip'
import { WritingTimer } from '../timer/writing-timer'
import { DeletedItemsPopover } from '../trash/deleted-items-popover'
import { CalendarSystemButton } from './calendar-system-button'
import { GlobalSearchButton } from './global-search-button'
import { ProjectSidebarToggle } from './project-sidebar-toggle'
import { TabHistoryControls } from './tab-history-controls'

/** The header of the window: navigation, the tabs, and what belongs to the whole project. */
export function WorkspaceHeader() {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  const project = useProjects(projectId).data?.projects
  const isZen = useIsZenShown()
  return (
    <nav className="shell-header" data-bar="" aria-label={t('tabs.strip')} hidden={isZen}>
      <div className="shell-header-start" data-system={isMac() ? 'mac' : undefined}>
        {isMac() ? (
          <>
            <TabHistoryControls />
            <ProjectSidebarToggle />
          </>
        ) : (
          <>
            <ProjectSidebarToggle />
            <TabHistoryControls />
          </>
        )}
        <span className="flex-1" />
        <GlobalSearchButton />
      </div>
      <span className="shell-rule self-center" />
      <TabStrip />
      <div className="shell-header-end">
        <ConnectivityStatus />
        <span className="shell-rule" />
        {projectId !== null && (
          <>
            <DeletedItemsPopover />
            <span className="shell-rule" />
          </>
        )}
        <WritingTimer />
        <CalendarSystemButton />
        <ThemeDropdown project={project} small />
        <WindowControls />
      </div>
    </nav>
  )
}
