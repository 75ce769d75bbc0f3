import { join } from 'node:path'
import { AUDIO_SCHEME } from '@shared/music/music-records'
import { initializeCustomFontsRuntime } from './api/custom-fonts/font-store'
import { FONT_SCHEME, resolveFontUrl } from './api/custom-fonts/list-custom-fonts'
import { initializeEditorRecoveryRuntime } from './api/editor-save/recovery-copies'
import { resolveAudioUrl } from './api/music/audio-urls'
import { initializeLocalBackupCopyRuntime } from './backup/copies/copy-preferences'
import { initializeDatabaseRuntime } from './db/database-runtime'
import { findSchemaMigrations } from './db/find-migrations'
import { startDiscordPresence } from './discord-presence/discord-presence'
import { initializePresenceSettings } from './discord-presence/presence-settings'
import { registerIpcHandlers } from './ipc/register-handlers'
import { createTrustedRequestRegistry } from './ipc/trusted-senders'
import { initializeLanguagePacksRuntime } from './language-packs/installed-languages'
import { getDailyBackupError, isMigratedWithoutBackup } from './lifecycle/daily-backups'
import { endWithMessage, reportUncaughtErrors, showError } from './lifecycle/error-reports'
import { getStartupStorageAccessBlocked, openWorkspace } from './lifecycle/open-workspace'
import { followQuits } from './lifecycle/quit-sequence'
import { pullOnFocus } from './lifecycle/sync-lifecycle'
import { createWorkspaceDoor } from './lifecycle/workspace-door'
import { serveWorkspaceImages } from './lifecycle/workspace-images'
import { createOnlineAccount } from './online/create-online-account'
import { createHandlerTables } from './routes/handler-tables'
import { withStorageErrorsHandled } from './routes/storage-errors'
import { onlineActivity } from './services/online-activity'
import { programFolder, shell, shellStart, userData } from './shell'
import { SpellcheckService } from './spelling/spellcheck-service'
import { createThreadedSpeller } from './spelling/threaded-speller'
import { readableMessageOf } from './storage/file-errors'
import { checkSetup, initializeSetupStoreRuntime } from './storage/setup-record'
import { openSetupStore } from './storage/setup-store'
import { initializeSyncRuntime } from './sync/state/staging'
import { keepDesktopEntry } from './updates/desktop-entry'
import { endTrial, findInstallation, isOnTrial } from './updates/installation'
import { checkForUpdatesDaily, createUpdateManager } from './updates/start-updates'
import { tryNativeModules } from './updates/try-native-modules'
import { runDataMigrations } from './upgrade/data-migrations'
import { startupStep as step } from './utils/logger'
import { ownChanges } from './utils/own-changes'
import { createAppWindows } from './windows/app-windows'

const quits = followQuits(shell)
const windows = createAppWindows(shell, {
  placementFile: join(userData, 'main-window-state.json'),
  isQuitting: quits.isQuitting,
  onCloseCancelled: quits.resumeAfterCancelledQuit,
  onMainFocus: pullOnFocus,
})
const installation = findInstallation(programFolder)
const updates = createUpdateManager(shell, windows, installation)
const spelling = new SpellcheckService(
  userData,
  createThreadedSpeller(join(programFolder, 'dist', 'main', 'speller-worker.js')),
)
const online = createOnlineAccount(shell, quits.isQuitting)

async function startUp() {
  await step('Try native modules', () => tryNativeModules(installation))
  if (!(await step('Start desktop shell', () => shellStart))) return shell.exit(0)
  // first: the recovery window needs them when a later step fails
  await step('Register request handlers', registerRequests)
  await step('Open recovery copies', () => initializeEditorRecoveryRuntime(userData))
  await step('Find custom fonts', () => initializeCustomFontsRuntime(userData))
  await step('Find backup copies', () => initializeLocalBackupCopyRuntime(userData))
  await step('Find sync staging', () => initializeSyncRuntime(userData))
  await step('Find schema migrations', () =>
    initializeDatabaseRuntime({ ...findSchemaMigrations(programFolder), runDataMigrations }),
  )
  await step('Serve workspace images', () => serveWorkspaceImages(shell))
  await step('Serve music', () => shell.schemes.serveFiles(AUDIO_SCHEME, resolveAudioUrl))
  await step('Serve fonts', () => shell.schemes.serveFiles(FONT_SCHEME, resolveFontUrl))
  await step('Find language packs', () => initializeLanguagePacksRuntime(userData))
  await step('Open presence settings', () => initializePresenceSettings(userData))
  await step('Open settings', () => initializeSetupStoreRuntime(openSetupStore(userData)))
  if (!checkSetup()) spelling.startInSystemLanguage()
  await step('Keep this version', () => endTrial(installation))
  const missing = shell.findMissing()
  if (missing) return endWithMessage(shell, missing)
  await step('Open workspace', () => openWorkspace(shell, windows))
  checkForUpdatesDaily(updates)
  void keepDesktopEntry(installation)
  void startDiscordPresence()
  void online.sendUnsentPage()
}

function registerRequests() {
  const requests = withStorageErrorsHandled(createTrustedRequestRegistry(shell.requests))
  const door = createWorkspaceDoor(shell, windows)
  const options = {
    shell,
    windows,
    door,
    updates,
    online,
    spelling,
    getStartupStorageAccessBlocked,
    getDailyBackupError,
    isMigratedWithoutBackup,
  }
  registerIpcHandlers(requests, createHandlerTables(options))
}

/** There is always a window that says what happened; without one, the program must not linger. */
async function reportFailure(title: string, detail: string, error: unknown) {
  if (quits.isQuitting()) return
  // the recovery window would end without an error, and keep the writer on a version that cannot start
  if (isOnTrial(installation)) return shell.exit(1)
  if (shell.windows.length > 0) return showError(shell, title, detail)
  const reason = readableMessageOf(error)
  const opening = windows.openRecovery('setup.recovery.startupFailed', reason)
  // no window opens for the same reason; what it fails with only follows from that
  await opening.catch(() => endWithMessage(shell, couldNotStart(reason)))
}

const couldNotStart = (reason: string) =>
  `Larkspine could not start. ${reason}\n\nIts settings are in ${userData}.`

reportUncaughtErrors(reportFailure)
shell.on('secondInstance', () => windows.bringForward())
ownChanges.subscribe(change => windows.main?.page.send('data:changed', change))
onlineActivity.subscribe(active => windows.main?.page.send('online:activity', active))
startUp().catch(error => {
  console.error('FATAL: Error during app initialization:', error)
  const detail = `Failed to start the application:\n\n${readableMessageOf(error)}`
  return reportFailure('Application Error', detail, error)
})
