import type { AvailableUpdate, DownloadProgress } from '@shared/updates/update-status'

/** Where updates come from: the release feed, or a script in tests. */
export type UpdateClient = Readonly<{
  /** Returns null when nothing newer is offered. */
  check: () => Promise<AvailableUpdate | null>
  /** Fetches what the last check offered. */
  download: (onProgress: (progress: DownloadProgress) => void) => Promise<void>
  /** Absent for a script, which has nothing to install and nothing to back up for. */
  quitAndInstall?: () => Promise<void>
}>
