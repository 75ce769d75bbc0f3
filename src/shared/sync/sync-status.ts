import type { SideChanges } from './snapshot-records'

/** Everything that pages know of sync. Times are in milliseconds. */
export type SyncStatus = {
  readonly enabled: boolean
  /** This computer's folder name; null while it has none. */
  readonly device: string | null
  /** Whether this workspace was ever saved to the sync folder, or loaded from there. */
  readonly hasSynced: boolean
  readonly publish: PublishStatus
  readonly pull: PullStatus
  readonly workspaceCopy: WorkspaceCopy | null
}

export type FolderProblem = 'no-folder' | 'folder-unavailable'
export type PublishProblem = FolderProblem | 'disk-full' | 'permission-denied' | 'publish-failed'
export type PullProblem =
  FolderProblem | 'snapshot-invalid' | 'media-missing' | 'no-room-to-load' | 'pull-failed'

export type PublishStatus = {
  readonly publishing: boolean
  readonly changesWaiting: boolean
  readonly lastPublishedAt: number | null
  readonly problem: PublishProblem | null
}

export type PullStatus = {
  readonly adopting: boolean
  readonly lastAdoptedAt: number | null
  readonly installedRestore: InstalledRestore | null
  readonly waiting: WaitingSnapshot | null
  readonly problem: PullProblem | null
  /** Files in other computers' folders that will never be snapshots. */
  readonly ignored: readonly string[]
  readonly workspaces: readonly WorkspaceToJoin[]
  readonly devices: readonly SyncDevice[]
  /** While no other computer uses this workspace: those that others sync through the folder. */
  readonly otherWorkspaces: readonly WorkspaceToJoin[]
  readonly conflicts: readonly SyncConflict[]
}

/** An install replaced work of this computer, as somebody had decided on another one. */
export type InstalledRestore = {
  readonly device: string
  /** The time of the backup restored there; null when another version was chosen over this one. */
  readonly restoredFrom: number | null
  readonly previousVersionBackupId: string
  /** When this computer's version gave way. */
  readonly replacedAt: number
  /** Something newer was loaded since: going back would take that away on all computers. */
  readonly hasNewer?: boolean | undefined
  /** Later installs leave it in the status until then: most happen while the writer is away. */
  readonly isSeen?: boolean
}

export type WaitingSnapshot = {
  readonly reason: 'ready' | 'diverged' | 'needs-update'
  readonly snapshotId: string
  readonly device: string
  readonly createdAt: number
  readonly restoredFrom: number | null
  readonly summary: DivergenceSummary | null
  /** What the writer decided on another computer: this one's version gives way once the snapshot is loaded. */
  readonly chosen: ChosenVersion | null
}

export type ChosenVersion = {
  /** The computer on which the writer chose. */
  readonly device: string
  /** The time of the backup restored there; null when another version was chosen over this one. */
  readonly restoredFrom: number | null
  /** What was done here and the chosen version lacks; null when nobody compared the two. */
  readonly putsAside: SideChanges | null
}

export type DivergenceSummary = {
  readonly thisComputer: SideChanges
  readonly otherComputer: SideChanges
  readonly reason:
    | 'delete-conflict'
    | 'new-documents'
    | 'structured-changes'
    | 'no-common-ancestor'
    | 'common-ancestor-gone'
}

export type WorkspaceToJoin = {
  readonly uuid: string
  readonly device: string
  readonly createdAt: number
  readonly projects: readonly string[] | null
}

export type SyncDevice = {
  readonly name: string
  readonly lastPublishedAt: number | null
  readonly lastSeenAt: number | null
  /** Null unless the workspace is open there now. */
  readonly openSince: number | null
  /** When this computer made the newest snapshot that the other has seen. */
  readonly hasChangesFromAt: number | null
  readonly hasYourLatest: boolean
  readonly retired: boolean
}

/** Both computers changed one passage; the other's text waits on a branch of the document. */
export type SyncConflict = {
  readonly ownerType: 'segment' | 'concept'
  readonly ownerId: number
  readonly projectId: number
  readonly title: string
  readonly branchId: number
  readonly branchName: string
  readonly device: string
}

/** The open workspace lies in another folder than the one it was synced from. */
export type WorkspaceCopy = {
  readonly syncedFrom: string
  readonly originalRemains: boolean
}

export const SYNC_VERSION_CHOICES = ['this-computer', 'other-computer'] as const
export type SyncVersionChoice = (typeof SYNC_VERSION_CHOICES)[number]

export const SYNC_WORKSPACE_COPY_CHOICES = ['moved', 'separate'] as const
export type WorkspaceCopyChoice = (typeof SYNC_WORKSPACE_COPY_CHOICES)[number]
