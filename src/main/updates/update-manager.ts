import { onlineActivity } from '@main/services/online-activity'
import { readableMessageOf } from '@main/storage/file-errors'
import { debugLogger } from '@main/utils/logger'
import {
  type AvailableUpdate,
  statusAfterEvent,
  type UpdaterEventKind,
  type UpdaterEventPayloads,
  type UpdateStatus,
} from '@shared/updates/update-status'
import { messageOf } from '@shared/utils/message-of'
import type { UpdateClient } from './update-client'

const NO_FEED = 'This copy of Larkspine has no update feed.'
const STORE_MANAGED = 'Updates are managed by the Microsoft Store for this installation.'
const BAD_SIGNATURE =
  'Update failed: Code signature validation error. The downloaded update could not be verified. Please download the update manually from the website.'
const BACKUP_FAILED =
  'The update could not start because its safety backup failed. If your workspace is synced by Dropbox or OneDrive, quit the sync app and try again. If it still fails, check that the workspace is writable and the drive has free space.'
const UNSAVED_CHANGES =
  "The update was not installed because your latest changes haven't finished saving. Wait a moment, or press Retry on any editor that couldn't save, then install again."

export type UpdateSurroundings = Readonly<{
  /** Null where there is no feed. */
  client: UpdateClient | null
  currentVersion: string
  failedVersion?: string | null
  isStoreManaged: boolean
  notifyRenderer: (kind: UpdaterEventKind, payload: unknown) => void
  backUpBefore: (version: string) => Promise<unknown>
  /** Housekeeping. It must not fail. */
  pruneBackups: () => Promise<void>
  countUpdate: (version: string) => void
  flushEditorSaves: () => Promise<void>
}>

/** Finds, downloads and installs releases. Only the writer starts a download or an install. */
export class UpdateManager {
  private status: UpdateStatus
  private lastCheck: Promise<void> = Promise.resolve()

  constructor(private readonly surroundings: UpdateSurroundings) {
    const { client, currentVersion, failedVersion = null, isStoreManaged } = surroundings
    const idle = {
      isChecking: false,
      isDownloading: false,
      isDownloaded: false,
      updateAvailable: null,
      downloadProgress: null,
      checkFailure: null,
    }
    const hasFeed = client !== null
    this.status = { ...idle, currentVersion, failedVersion, isStoreManaged, hasFeed }
  }

  getUpdateStatus = (): UpdateStatus => this.status

  clearUpdateInfo(): void {
    this.change({ updateAvailable: null, downloadProgress: null, isDownloaded: false })
  }

  async checkForUpdates({ suppressErrorNotification = false } = {}): Promise<void> {
    const client = this.clientOrRefuse()
    if (this.status.isChecking) throw new Error('Update check already in progress')
    // a check that failed meanwhile would end the download in the status, but not on the wire
    if (this.status.isDownloading) throw new Error('Update download already in progress')
    this.lastCheck = this.askClient(client, suppressErrorNotification)
    await this.lastCheck
  }

  private async askClient(client: UpdateClient, isQuiet: boolean): Promise<void> {
    this.announce('update-checking', undefined)
    try {
      const update = await onlineActivity.track('update-check', client.check)
      if (update) this.announce('update-available', update)
      else this.announce('update-not-available', undefined)
    } catch (error) {
      throw this.clientFailure(error, { isCheck: true, isQuiet })
    }
  }

  async downloadUpdate(): Promise<void> {
    const client = this.clientOrRefuse()
    const { updateAvailable: offered, isDownloading } = this.status
    if (!offered) throw new Error('No update available to download')
    if (isDownloading) throw new Error('Update download already in progress')
    // before the backup, so that a second request does not take a second one
    this.change({ isDownloading: true, isDownloaded: false, downloadProgress: null })
    // the daily one may be under way, and find a newer version than the one on the page
    await this.lastCheck.catch(() => {})
    const update = this.status.updateAvailable ?? offered
    const isReal = client.quitAndInstall !== undefined
    if (isReal) await this.backUpBefore(update.version)
    await this.fetchUpdate(client, update)
    if (isReal) this.surroundings.countUpdate(update.version)
    this.announce('update-downloaded', {
      version: update.version,
      releaseNotes: update.releaseNotes,
    })
  }

  /** Sync gets its last publish in the quit that follows. */
  async installUpdate(): Promise<void> {
    const { quitAndInstall } = this.clientOrRefuse()
    if (!quitAndInstall) return this.clearUpdateInfo()
    await this.surroundings.flushEditorSaves().catch(cause => this.refuse(UNSAVED_CHANGES, cause))
    await quitAndInstall().catch(cause => {
      throw new Error(`Failed to install update: ${readableMessageOf(cause)}`, { cause })
    })
  }

  /** Prunes at once: a download that fails is tried again, and each time takes a backup, maybe on a full disk. */
  private async backUpBefore(version: string): Promise<void> {
    const { backUpBefore, pruneBackups } = this.surroundings
    await backUpBefore(version).catch(cause => this.refuse(BACKUP_FAILED, cause))
    await pruneBackups()
  }

  private async fetchUpdate(client: UpdateClient, { version }: AvailableUpdate): Promise<void> {
    debugLogger.update('info', 'Starting update download', { version })
    this.announce('update-download-starting', undefined)
    try {
      await onlineActivity.track('update-download', () =>
        client.download(progress => this.announce('update-download-progress', progress)),
      )
    } catch (error) {
      const failure = this.clientFailure(error)
      // the feed may have moved on and hold this version no more: the next attempt shall get the newer one
      this.checkForUpdates({ suppressErrorNotification: true }).catch(() => {})
      throw failure
    }
  }

  private clientOrRefuse(): UpdateClient {
    const { client, isStoreManaged } = this.surroundings
    if (isStoreManaged) throw new Error(STORE_MANAGED)
    if (!client) throw new Error(NO_FEED)
    return client
  }

  private refuse(message: string, cause: unknown): never {
    debugLogger.update('error', message, cause)
    this.announce('update-error', { message })
    throw new Error(message, { cause })
  }

  /** A bad signature is announced even where other failures are kept quiet. Returns the error to throw. */
  private clientFailure(error: unknown, { isCheck = false, isQuiet = false } = {}): unknown {
    const message = messageOf(error)
    debugLogger.update('error', 'Error in auto-updater', error)
    if (/code signature/i.test(message)) {
      this.announce('update-error', {
        message: BAD_SIGNATURE,
        originalError: message,
        isSignatureError: true,
        isCheck,
      })
      return new Error(BAD_SIGNATURE, { cause: error })
    }
    if (isQuiet) this.change(statusAfterEvent['update-error']({ message, isCheck }))
    else this.announce('update-error', { message, isCheck })
    return error
  }

  private announce<Kind extends UpdaterEventKind>(
    kind: Kind,
    payload: UpdaterEventPayloads[Kind],
  ): void {
    this.change(statusAfterEvent[kind](payload))
    this.surroundings.notifyRenderer(kind, payload)
  }

  private change(change: Partial<UpdateStatus>): void {
    this.status = { ...this.status, ...change }
  }
}
