import { firstFree } from '@shared/utils/first-free'
import { readDirNames } from '../storage/folder-access'
import type { BackupKind } from './backup-record'

type BackupNaming = {
  readonly kind?: BackupKind | undefined
  /** What the backup is about: a version, another backup, another computer. */
  readonly name?: string | undefined
}

const UNNAMED_PREFIX = 'named-backup-'

export const ID_PREFIXES = {
  daily: 'daily-backup-',
  update: 'update-backup-',
  pre_restore: 'pre-restore-backup-',
  pre_adopt: 'pre-adopt-backup-',
  set_aside: 'set-aside-backup-',
  manual: 'manual-backup-',
} as const satisfies Record<BackupKind, string>

const kindsWithName: readonly BackupKind[] = ['update', 'pre_restore', 'pre_adopt', 'set_aside']

const MAX_NAME_LENGTH = 80

export function getBackupId(timestamp: number, { kind, name = '' }: BackupNaming = {}): string {
  const prefix = kind ? ID_PREFIXES[kind] : UNNAMED_PREFIX
  const namePart = kind && kindsWithName.includes(kind) ? sanitizeBackupNamePart(name) : ''
  return `${prefix}${namePart && `${namePart}-`}${formatBackupTimestamp(timestamp)}`
}

/** As in `2025-01-31T09-05-07-123Z`: no system objects to it, and names sort by time. */
export const formatBackupTimestamp = (timestamp: number) =>
  new Date(timestamp).toISOString().replace(/[:.]/g, '-')

export const sanitizeBackupNamePart = (name: string) =>
  name
    .trim()
    .toLowerCase()
    .replace(/[^a-z0-9._-]+/g, '-')
    .replace(/^-+|-+$/g, '')
    .slice(0, MAX_NAME_LENGTH)

/** The id, or the id with a number when a folder has that name already. */
export async function chooseAvailableBackupId(backupsFolder: string, id: string): Promise<string> {
  const taken = new Set(await readDirNames(backupsFolder))
  return firstFree(
    id,
    id => taken.has(id),
    number => `${id}-${number}`,
  )
}

const idPattern = new RegExp(
  `^(${Object.values(ID_PREFIXES).join('|')}|${UNNAMED_PREFIX})(?:(.+)-)?` +
    String.raw`(\d{4}-\d\d-\d\dT\d\d)-(\d\d)-(\d\d)-(\d{3}Z)(?:-\d+)?$`,
)

/** What an id tells about its backup; null for a folder that no release has named. */
export function readBackupId(id: string) {
  const [, prefix, name = '', hour, minute, second, rest] = idPattern.exec(id) ?? []
  const timestamp = Date.parse(`${hour}:${minute}:${second}.${rest}`)
  if (!prefix || Number.isNaN(timestamp)) return null
  const kinds = Object.keys(ID_PREFIXES) as BackupKind[]
  return { kind: kinds.find(kind => ID_PREFIXES[kind] === prefix), name, timestamp }
}
