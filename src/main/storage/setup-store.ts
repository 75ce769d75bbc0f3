import type { OnlineConnection, WorldPage } from '@shared/online/online-status'
import {
  type ReplacedDevice,
  replacedDeviceSchema,
  type SyncWorkspaceState,
  syncWorkspaceStateSchema,
} from '@shared/sync/snapshot-records'
import type { InstalledRestore } from '@shared/sync/sync-status'
import { z } from 'zod'
import { openSettingsStore, type SettingsStore } from './settings-store'

/** What the first run settles: who writes here, and where the workspace lies. */
export type SetupRecord = {
  readonly setupComplete: boolean
  readonly theme: string
  /** The writer's name. */
  readonly name: string
  /** The workspace folder; the data folder lies inside it. */
  readonly projectPath: string
  /** When the first set-up was done, in milliseconds. */
  readonly joinedAt: number
  readonly tutorial_completed?: boolean
  readonly currentProjectId?: number | null
}

const setupRecordSchema: z.ZodType<SetupRecord> = z.looseObject({
  setupComplete: z.boolean().default(false),
  theme: z.string().default(''),
  name: z.string().default(''),
  projectPath: z.string().default(''),
  joinedAt: z.number().default(0),
  tutorial_completed: z.boolean().optional(),
  currentProjectId: z.number().int().nullable().optional(),
})

const workspaceMoveSchema = z.object({
  from: z.string(),
  /** A hidden name that the folder, or its copy, has on the way. */
  via: z.string(),
  to: z.string(),
  /** `from` as the set-up record spells it. */
  recordedPath: z.string(),
  isCopy: z.boolean(),
  isVerified: z.boolean().optional(),
})

/** A move of the workspace folder that has begun and not ended. */
export type WorkspaceMove = z.infer<typeof workspaceMoveSchema>

const readableCopyRecordSchema = z.object({
  /* What the writer has chosen here. Earlier releases kept it in the workspace. */
  enabled: z.boolean().optional(),
  destinationPath: z.string().nullish(),
  formats: z.object({ markdown: z.boolean(), docx: z.boolean() }).optional(),
  debounceMs: z.number().optional(),
  /** Files that hold other words than the workspace, below the folder. The writer has yet to hear of them. */
  leftCopies: z.array(z.string()).optional(),
  lastRunAt: z.string().nullable(),
  lastSuccessAt: z.string().nullable(),
  lastError: z.string().nullable(),
})

/** The readable copies of a project on this computer. Times are ISO 8601 texts. */
export type ReadableCopyRecord = z.infer<typeof readableCopyRecordSchema>

/** The id of its backup tells when this computer's version gave way. */
type StoredRestore = Omit<InstalledRestore, 'replacedAt'>

const installedRestoreSchema: z.ZodType<StoredRestore> = z.object({
  device: z.string(),
  restoredFrom: z.number().nullable(),
  previousVersionBackupId: z.string(),
  hasNewer: z.boolean().optional(),
})

type ByWorkspace<Value> = Readonly<Record<string, Value>>

/** The keys of the set-up store; each area adds its own. */
export type SetupSettings = {
  readonly setup: SetupRecord
  /** Whether daily backups are copied to a place outside the workspace. */
  readonly localBackupCopies: boolean
  readonly localBackupCopyFolder: string
  /** This computer's folder in a folder that several computers share. */
  readonly localBackupCopyDeviceFolder: string
  /** By the project's uuid. */
  readonly readableCopies: Readonly<Record<string, ReadableCopyRecord>>
  /** What this computer is called beside its readable copies. Its folder for sync may get another name. */
  readonly readableCopiesComputer: string
  readonly workspaceMove: WorkspaceMove
  /** Of a workspace that began as a copy: the uuids it had before. */
  readonly formerWorkspaceUuids: ByWorkspace<string[]>
  readonly onlineEnabled: boolean
  readonly onlineConnection: OnlineConnection & { readonly encryptedToken: string }
  readonly worldPage: WorldPage
  readonly syncEnabledWorkspaces: string[]
  readonly syncDismissedConflicts: string[]
  readonly syncWorkspaces: ByWorkspace<SyncWorkspaceState>
  readonly syncWorkspaceFolders: ByWorkspace<string>
  readonly syncPendingPublish: ByWorkspace<string>
  readonly syncPresenceTokens: ByWorkspace<string[]>
  readonly syncReplacedDevices: ByWorkspace<ReplacedDevice[]>
  readonly syncUnseenRestores: ByWorkspace<StoredRestore>
}

const schemas = {
  setup: setupRecordSchema,
  localBackupCopies: z.boolean(),
  localBackupCopyFolder: z.string(),
  localBackupCopyDeviceFolder: z.string(),
  readableCopies: z.record(z.string(), readableCopyRecordSchema),
  readableCopiesComputer: z.string(),
  workspaceMove: workspaceMoveSchema,
  formerWorkspaceUuids: z.record(z.string(), z.array(z.string())),
  onlineEnabled: z.boolean(),
  onlineConnection: z.strictObject({
    username: z.string(),
    expiresAt: z.string(),
    verifiedAt: z.string(),
    encryptedToken: z.string(),
  }),
  worldPage: z.object({
    username: z.string().nullable(),
    description: z.string(),
    isPublic: z.boolean(),
    isConfirmed: z.boolean(),
  }),
  syncEnabledWorkspaces: z.array(z.string()),
  syncDismissedConflicts: z.array(z.string()),
  syncWorkspaces: z.record(z.string(), syncWorkspaceStateSchema),
  syncWorkspaceFolders: z.record(z.string(), z.string()),
  syncPendingPublish: z.record(z.string(), z.string()),
  syncPresenceTokens: z.record(z.string(), z.array(z.string())),
  syncReplacedDevices: z.record(z.string(), z.array(replacedDeviceSchema)),
  syncUnseenRestores: z.record(z.string(), installedRestoreSchema),
}

export type SetupStore = SettingsStore<SetupSettings>

export const openSetupStore = (folder: string): SetupStore =>
  openSettingsStore(folder, 'larkspine-rorar', schemas)
