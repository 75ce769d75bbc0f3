/*
 * Turns sync data into the sentences that the sync and backup settings show. The functions are
 * pure: they take the translate function and plain status data, and return text, a list of texts,
 * or null when there is nothing to say. Where several things are true at once, the order of the
 * early returns decides which one is told.
 */
import { namedDevices } from '@pages/features/sync/connectivity-texts'
import type { BackupCopySettings } from '@pages/foundation/data/backups/backup-copies'
import { reachesOtherComputers } from '@pages/foundation/data/sync/sync-status'
import { formatDateTime } from '@pages/foundation/format/dates'
import { formatNameList } from '@pages/foundation/format/lists'
import type { Translate } from '@pages/foundation/texts/text-keys'
import type { SyncDevice, SyncStatus, WorkspaceToJoin } from '@shared/sync/sync-status'

/**
 * The keys are the reasons for which a folder can be rejected; a result's reason is looked up here
 * directly.
 */
export const COPY_FOLDER_PROBLEM_TEXTS = {
  'inside-workspace': 'updates.backups.copyFolder.insideWorkspace',
  'contains-workspace': 'updates.backups.copyFolder.containsWorkspace',
  'inside-program': 'updates.backups.copyFolder.insideProgram',
  'not-absolute': 'updates.backups.copyFolder.failed',
} as const

/**
 * Waiting changes come first and hide everything else, then the case that nothing has synced yet.
 * Only after both do the save time and the devices count. The list can be empty, when nothing was
 * published and no device is named.
 */
export function idleSyncFacts(t: Translate, status: SyncStatus): string[] {
  const { changesWaiting, lastPublishedAt } = status.publish
  if (changesWaiting) return [t('footer.sync.changesWaiting')]
  if (!status.hasSynced) return [t('footer.sync.nothingSynced')]
  const saved =
    lastPublishedAt === null
      ? []
      : [t('updates.backups.sync.savedAt', { date: formatDateTime(lastPublishedAt) })]
  if (status.pull.devices.length === 0)
    return [...saved, t('updates.backups.sync.onlyThisComputer')]
  const { areBehind, ...values } = namedDevices(status)
  if (values.count === 0) return saved
  const key = areBehind ? 'devicesBehind' : 'devicesHaveLatest'
  return [...saved, t(`updates.backups.sync.${key}`, values)]
}

/**
 * Being seen wins over having saved, and null means neither is known. With lastSeenAt 1000 and
 * hasChangesFromAt 1500, the label says "last seen" with the time 1500.
 */
export function syncDeviceActivityLabel(t: Translate, device: SyncDevice) {
  const { lastSeenAt, lastPublishedAt, hasChangesFromAt } = device
  const at = lastSeenAt ?? lastPublishedAt
  if (at === null) return null
  const key = lastSeenAt === null ? 'deviceLastSaved' : 'deviceLastSeen'
  // the other computer's clock may be behind, but it can't have seen changes before they were made
  const date = formatDateTime(Math.max(at, hasChangesFromAt ?? at))
  return t(`updates.backups.sync.${key}`, { date })
}

/**
 * A missing project list and an empty one are different cases: the first is unknown, the second is
 * a workspace without projects.
 */
export function nameWorkspace(t: Translate, { projects }: WorkspaceToJoin): string {
  if (!projects) return t('updates.backups.sync.workspaceUnlisted')
  return projects.length > 0 ? formatNameList(projects) : t('updates.backups.sync.workspaceEmpty')
}

export type FolderNote = {
  readonly kind: 'unreachable' | 'nested' | 'not-carried'
  readonly text: string
}

/** What the writer should know about the chosen folder; null when all is well. */
export function syncFolderNote(
  t: Translate,
  { problem, cloudProviders }: BackupCopySettings,
  sync: SyncStatus | undefined,
  isCarriedAnotherWay: boolean,
): FolderNote | null {
  // Problems of publishing and pulling count only while sync is on.
  const syncProblems = sync?.enabled ? [sync.publish.problem, sync.pull.problem] : []
  if ([problem, ...syncProblems].includes('folder-unavailable')) {
    return { kind: 'unreachable', text: t('updates.backups.copyFolder.folderUnavailable') }
  }
  if (cloudProviders.length > 1) {
    const providers = cloudProviders.map(id => t(`cloudSyncFolder.providers.${id}`)).join(', ')
    return { kind: 'nested', text: t('updates.backups.copyFolder.nestedClouds', { providers }) }
  }
  // One provider, or another way of carrying the folder, is enough; from here on there is none.
  if (cloudProviders.length === 1 || isCarriedAnotherWay) return null
  if (sync && reachesOtherComputers(sync)) return null
  const text = t(`updates.backups.copyFolder.${sync?.enabled ? 'noCloudSync' : 'noCloudBackups'}`)
  return { kind: 'not-carried', text }
}
