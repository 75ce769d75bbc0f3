import { createAppLifecycleIpcHandlers } from '@main/routes/app-lifecycle'
import { createAppLinksIpcHandlers } from '@main/routes/app-links'
import { backlinksIpcHandlers } from '@main/routes/backlinks'
import { type BackupRouteOptions, createBackupIpcHandlers } from '@main/routes/backup'
import { blockIpcHandlers } from '@main/routes/block'
import { conceptIpcHandlers } from '@main/routes/concept'
import { editorAppearancePreferencesIpcHandlers } from '@main/routes/editor-appearance-preferences'
import { editorRecoveryIpcHandlers } from '@main/routes/editor-recovery'
import { editorViewPreferencesIpcHandlers } from '@main/routes/editor-view-preferences'
import { externalLinkIpcHandlers } from '@main/routes/external-link'
import { folderIpcHandlers } from '@main/routes/folder'
import { createHarperIpcHandlers } from '@main/routes/harper'
import { createImageIpcHandlers } from '@main/routes/image'
import { importIpcHandlers } from '@main/routes/import'
import { createLibraryIpcHandlers } from '@main/routes/library'
import { localizationIpcHandlers } from '@main/routes/localization'
import { mainNavigationPreferencesIpcHandlers } from '@main/routes/main-navigation-preferences'
import { projectIpcHandlers } from '@main/routes/project'
import { searchIpcHandlers } from '@main/routes/search'
import { segmentIpcHandlers } from '@main/routes/segment'
import { createSetupIpcHandlers, type SetupRouteOptions } from '@main/routes/setup'
import { shortcutPreferencesIpcHandlers } from '@main/routes/shortcut-preferences'
import { sidebarTagDisplayPreferencesIpcHandlers } from '@main/routes/sidebar-tag-display-preferences'
import { statsIpcHandlers } from '@main/routes/stats'
import { trashIpcHandlers } from '@main/routes/trash'
import { tutorialIpcHandlers } from '@main/routes/tutorial'
import { versionIpcHandlers } from '@main/routes/version'
import { createWindowIpcHandlers } from '@main/routes/window'
import { workspaceProfileIpcHandlers } from '@main/routes/workspace-profile'
import type { HandlerTable, PageApi } from './handler-table'

/** What the handlers of some areas need from the shell; each area adds its own member. */
export type RouteOptions = SetupRouteOptions & BackupRouteOptions

/**
 * The one list of requests. The channels, `window.api` with its arguments and answers, and the
 * sender check all follow from it.
 */
export function createHandlerTables(options: RouteOptions) {
  return [
    createWindowIpcHandlers(options.shell),
    createAppLinksIpcHandlers(options.shell),
    createAppLifecycleIpcHandlers(options.shell),
    createSetupIpcHandlers(options),
    createBackupIpcHandlers(options),
    tutorialIpcHandlers,
    projectIpcHandlers,
    segmentIpcHandlers,
    conceptIpcHandlers,
    versionIpcHandlers,
    editorRecoveryIpcHandlers,
    folderIpcHandlers,
    trashIpcHandlers,
    importIpcHandlers,
    blockIpcHandlers,
    createImageIpcHandlers(options.shell),
    createLibraryIpcHandlers(options.shell),
    searchIpcHandlers,
    backlinksIpcHandlers,
    externalLinkIpcHandlers,
    statsIpcHandlers,
    localizationIpcHandlers,
    editorViewPreferencesIpcHandlers,
    editorAppearancePreferencesIpcHandlers,
    mainNavigationPreferencesIpcHandlers,
    sidebarTagDisplayPreferencesIpcHandlers,
    shortcutPreferencesIpcHandlers,
    workspaceProfileIpcHandlers,
    createHarperIpcHandlers(options.shell),
  ] as const satisfies readonly HandlerTable[]
}

type UnionToIntersection<Union> = (Union extends unknown ? (part: Union) => void : never) extends (
  whole: infer Whole,
) => void
  ? Whole
  : never

export type RequestApi = UnionToIntersection<
  PageApi<ReturnType<typeof createHandlerTables>[number]>
>
