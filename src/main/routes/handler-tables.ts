/*
 * Gathers the handler tables of every area into one tuple and derives the type of the page's
 * request API from it. Areas that need the shell or a service are built by a function that
 * receives it from the options, while the others are ready-made constants. The types flow from the
 * tuple through PageApi into a single intersection, so a handler's signature is stated once, in
 * its own table.
 */
import type { OnlineAccount } from '@main/online/online-account'
import type { SpellcheckService } from '@main/spelling/spellcheck-service'
import type { UpdateManager } from '@main/updates/update-manager'
import type { HandlerTable, PageApi } from '../ipc/handler-table'
import { createAppLifecycleIpcHandlers } from './app-lifecycle'
import { createAppLinksIpcHandlers } from './app-links'
import { attributeIpcHandlers } from './attribute'
import { backlinksIpcHandlers } from './backlinks'
import { type BackupRouteOptions, createBackupIpcHandlers } from './backup'
import { blockIpcHandlers } from './block'
import { changelogIpcHandlers } from './changelog'
import { conceptIpcHandlers } from './concept'
import { conceptTypeIpcHandlers } from './concept-type'
import { createCustomFontsIpcHandlers } from './custom-fonts'
import { customThemesIpcHandlers } from './custom-themes'
import { createDebugIpcHandlers } from './debug'
import { discordPresenceIpcHandlers } from './discord-presence'
import { editorAppearancePreferencesIpcHandlers } from './editor-appearance-preferences'
import { editorRecoveryIpcHandlers } from './editor-recovery'
import { editorViewPreferencesIpcHandlers } from './editor-view-preferences'
import { createExportIpcHandlers } from './export'
import { externalLinkIpcHandlers } from './external-link'
import { folderIpcHandlers } from './folder'
import { graphPreferencesIpcHandlers } from './graph-preferences'
import { createHarperIpcHandlers } from './harper'
import { createImageIpcHandlers } from './image'
import { importIpcHandlers } from './import'
import { kanbanIpcHandlers } from './kanban'
import { labelIpcHandlers } from './label'
import { createLibraryIpcHandlers } from './library'
import { localizationIpcHandlers } from './localization'
import { mainNavigationPreferencesIpcHandlers } from './main-navigation-preferences'
import { manuscriptIpcHandlers } from './manuscript'
import { mapIpcHandlers } from './map'
import { createMusicIpcHandlers } from './music'
import { noteIpcHandlers } from './note'
import { createOnlineIpcHandlers } from './online'
import { projectIpcHandlers } from './project'
import { projectServicesIpcHandlers } from './project-services'
import { createReadableBackupIpcHandlers } from './readable-backup'
import { relationshipIpcHandlers } from './relationship'
import { removalIpcHandlers } from './removal'
import { searchIpcHandlers } from './search'
import { segmentIpcHandlers } from './segment'
import { segmentGraphLayoutIpcHandlers } from './segment-graph-layout'
import { createSetupIpcHandlers, type SetupRouteOptions } from './setup'
import { createShareSnippetIpcHandlers } from './share-snippet'
import { shortcutPreferencesIpcHandlers } from './shortcut-preferences'
import { sidebarTagDisplayPreferencesIpcHandlers } from './sidebar-tag-display-preferences'
import { createSpellCheckIpcHandlers } from './spellcheck'
import { statsIpcHandlers } from './stats'
import { createSyncIpcHandlers } from './sync'
import { timelineIpcHandlers } from './timeline'
import { trashIpcHandlers } from './trash'
import { tutorialIpcHandlers } from './tutorial'
import { createUpdaterIpcHandlers } from './updater'
import { versionIpcHandlers } from './version'
import { createWindowIpcHandlers } from './window'
import { workspaceProfileIpcHandlers } from './workspace-profile'

/** What the handlers of some areas need from the shell; each area adds its own member. */
export type RouteOptions = {
  /**
   * Shared by two areas: the debug handlers and the spellcheck handlers receive the same service.
   */
  readonly spelling: SpellcheckService
  readonly updates: UpdateManager
  /**
   * The shell and the door used below are not declared here; they come in through the setup and
   * backup options that are intersected with this type.
   */
  readonly online: OnlineAccount
} & SetupRouteOptions &
  BackupRouteOptions

/**
 * The one list of requests. The channels, `window.api` with its arguments and answers, and the
 * sender check all follow from it.
 */
export function createHandlerTables(options: RouteOptions) {
  // A new area has to be added here, or its requests appear neither in the returned list nor in
  // RequestApi. `as const` keeps a tuple with the exact type of each table, and `satisfies` checks
  // every entry without widening it. Annotating the result as HandlerTable[] instead would lose
  // the request names that RequestApi is derived from.
  return [
    createWindowIpcHandlers(options.shell),
    createAppLinksIpcHandlers(options.shell),
    createAppLifecycleIpcHandlers(options.shell),
    createSetupIpcHandlers(options),
    createBackupIpcHandlers(options),
    createSyncIpcHandlers(options.shell, options.door),
    createUpdaterIpcHandlers(options.updates),
    changelogIpcHandlers,
    tutorialIpcHandlers,
    projectIpcHandlers,
    segmentIpcHandlers,
    conceptIpcHandlers,
    conceptTypeIpcHandlers,
    attributeIpcHandlers,
    relationshipIpcHandlers,
    versionIpcHandlers,
    editorRecoveryIpcHandlers,
    folderIpcHandlers,
    createReadableBackupIpcHandlers(options.shell),
    manuscriptIpcHandlers,
    createExportIpcHandlers(options.shell),
    createShareSnippetIpcHandlers(options.shell),
    trashIpcHandlers,
    removalIpcHandlers,
    timelineIpcHandlers,
    importIpcHandlers,
    blockIpcHandlers,
    labelIpcHandlers,
    noteIpcHandlers,
    kanbanIpcHandlers,
    graphPreferencesIpcHandlers,
    segmentGraphLayoutIpcHandlers,
    createImageIpcHandlers(options.shell),
    mapIpcHandlers,
    createLibraryIpcHandlers(options.shell),
    searchIpcHandlers,
    backlinksIpcHandlers,
    projectServicesIpcHandlers,
    externalLinkIpcHandlers,
    statsIpcHandlers,
    localizationIpcHandlers,
    createCustomFontsIpcHandlers(options.shell),
    customThemesIpcHandlers,
    createDebugIpcHandlers(options.shell, options.spelling),
    editorViewPreferencesIpcHandlers,
    editorAppearancePreferencesIpcHandlers,
    mainNavigationPreferencesIpcHandlers,
    sidebarTagDisplayPreferencesIpcHandlers,
    shortcutPreferencesIpcHandlers,
    workspaceProfileIpcHandlers,
    createOnlineIpcHandlers(options.online),
    discordPresenceIpcHandlers,
    createMusicIpcHandlers(options.shell),
    createHarperIpcHandlers(options.shell),
    createSpellCheckIpcHandlers(options.shell, options.spelling),
  ] as const satisfies readonly HandlerTable[]
}

/**
 * `Union extends unknown` is true for every member and is there to make the conditional
 * distribute. { a: 1 } | { b: 2 } first becomes a union of two functions, one taking each member.
 * Inferring a single parameter type that suits both functions then gives { a: 1 } & { b: 2 },
 * because parameter positions are contravariant.
 */
type UnionToIntersection<Union> = (Union extends unknown ? (part: Union) => void : never) extends (
  whole: infer Whole,
) => void
  ? Whole
  : never

/**
 * Indexing the tuple by number gives the union of all tables. Left as a union, the API would offer
 * just the members that every table has in common; the intersection offers each table's requests
 * side by side. Request names should stay unique across tables, since two equal names would have
 * their signatures merged here.
 */
export type RequestApi = UnionToIntersection<
  PageApi<ReturnType<typeof createHandlerTables>[number]>
>
