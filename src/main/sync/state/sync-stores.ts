import { readBackupId } from '@main/backup/backup-id'
import { readOpenDatabase } from '@main/db/database'
import { getSetupStore } from '@main/storage/setup-record'
import type { SetupSettings } from '@main/storage/setup-store'
import type { ReplacedDevice } from '@shared/sync/snapshot-records'
import type { InstalledRestore } from '@shared/sync/sync-status'
import { readWorkspaceUuid } from '../format/database-facts'

/*
 * This computer's place in each workspace's history. It stays out of the workspace database, which
 * travels to the other computers.
 */

type MapKey = Exclude<
  Extract<keyof SetupSettings, `sync${string}`>,
  'syncEnabledWorkspaces' | 'syncDismissedConflicts'
>

/** One map in the set-up store. */
export function storedMap<Key extends MapKey>(key: Key) {
  type Value = SetupSettings[Key][string]
  const all = () => (getSetupStore().get(key) ?? {}) as Readonly<Record<string, Value>>
  const replace = (map: Readonly<Record<string, Value>>) =>
    getSetupStore().set(key, map as SetupSettings[Key])
  return {
    all,
    get: (name: string): Value | undefined => all()[name],
    set: (name: string, value: Value) => replace({ ...all(), [name]: value }),
    clear(name: string) {
      const { [name]: removed, ...rest } = all()
      if (removed !== undefined) replace(rest)
    },
  }
}

const enabledWorkspaces = () => getSetupStore().get('syncEnabledWorkspaces') ?? []

let lastOpenWorkspace: string | undefined

/** The open workspace; while its database is held closed, the one read last. Never throws. */
export function findOpenWorkspaceUuid(): string | undefined {
  try {
    lastOpenWorkspace = readOpenDatabase(readWorkspaceUuid)?.toLowerCase() ?? lastOpenWorkspace
  } catch {
    // Timers ask too, and must outlive a database that is damaged or out of reach.
  }
  return lastOpenWorkspace
}

export const syncPreference = {
  isEnabled(): boolean {
    const uuid = findOpenWorkspaceUuid()
    return uuid !== undefined && enabledWorkspaces().includes(uuid)
  },
  setEnabled(workspaceUuid: string, isEnabled: boolean): void {
    const uuid = workspaceUuid.toLowerCase()
    const others = enabledWorkspaces().filter(each => each !== uuid)
    getSetupStore().set('syncEnabledWorkspaces', isEnabled ? [...others, uuid] : others)
  },
}

/** The id of a snapshot from just before its manifest is written until its tip is stored. */
export const syncPendingPublishStore = storedMap('syncPendingPublish')

const workspaceFolders = storedMap('syncWorkspaceFolders')

/** The folder that each workspace is synced from. */
export const syncWorkspaceFolderStore = {
  get: workspaceFolders.get,
  set: workspaceFolders.set,
  move(from: string, to: string): void {
    for (const [uuid, folder] of Object.entries(workspaceFolders.all())) {
      if (folder === from) workspaceFolders.set(uuid, to)
    }
  },
}

const presenceTokens = storedMap('syncPresenceTokens')
const TOKENS_KEPT = 8

/** The tokens that this installation last wrote into its presence file. */
export const syncPresenceTokensStore = {
  get: (uuid: string, device: string) => presenceTokens.get(`${uuid}:${device}`) ?? [],
  /** Keeps the token that the file still carries: after many failed writes it would look foreign. */
  record(uuid: string, device: string, token: string, carried: string | undefined): void {
    const known = [...this.get(uuid, device), token]
    const recent = known.slice(-TOKENS_KEPT)
    const dropsCarried =
      carried !== undefined && known.includes(carried) && !recent.includes(carried)
    presenceTokens.set(`${uuid}:${device}`, dropsCarried ? recent.with(0, carried) : recent)
  },
}

const replacedDevices = storedMap('syncReplacedDevices')
export const MAX_REPLACED_DEVICES = 32

/** The device folders that were this computer's before it lost its application data. */
export const syncReplacedDevicesStore = {
  get: (uuid: string) => replacedDevices.get(uuid) ?? [],
  record(uuid: string, entry: ReplacedDevice): void {
    const others = this.get(uuid).filter(({ device }) => device !== entry.device)
    replacedDevices.set(uuid, [...others, entry].slice(-MAX_REPLACED_DEVICES))
  },
}

const unseenRestores = storedMap('syncUnseenRestores')

/** The restore that was loaded into the open workspace, until the writer has read of it. */
export const syncUnseenRestoreStore = {
  get(): InstalledRestore | undefined {
    const restore = unseenRestores.get(findOpenWorkspaceUuid() ?? '')
    const backup = restore && readBackupId(restore.previousVersionBackupId)
    return backup ? { ...restore, replacedAt: backup.timestamp } : undefined
  },
  set(restore: InstalledRestore | null): void {
    const uuid = findOpenWorkspaceUuid()
    if (!uuid) return
    if (restore) unseenRestores.set(uuid, restore)
    else unseenRestores.clear(uuid)
  },
}
