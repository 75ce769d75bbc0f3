export const SYNC_DIR_NAME = 'Larkspine sync'
export const SNAPSHOTS_DIR_NAME = 'snapshots'
export const MEDIA_DIR_NAME = 'media'
export const PRESENCE_FILE_NAME = 'presence.json'
export const SNAPSHOT_BASE_EXTENSION = '.db.zst'
export const SNAPSHOT_DELTA_EXTENSION = '.delta.zst'
export const SNAPSHOT_MANIFEST_EXTENSION = '.json'
export const PENDING_SUFFIX = '.pending'

export const SNAPSHOT_FORMAT = 'larkspine-sync-snapshot'
/** The newest manifest format this build reads. Format 3 may list blobs in other computers' folders. */
export const NEWEST_FORMAT_VERSION = 3
export const MAX_MANIFEST_BYTES = 16 * 1024 * 1024
export const MAX_DELTAS = 45
export const MAX_HANDOFFS = 64

export const SYNC_POLL_MS = 5_000
export const SYNC_IDLE_PUBLISH_MS = 10_000
export const SYNC_MAX_WAIT_PUBLISH_MS = 60_000
export const SYNC_PULL_POLL_MS = 60_000
export const SYNC_WATCH_DEBOUNCE_MS = 3_000
export const SYNC_LAUNCH_PULL_MS = 8_000
export const SYNC_QUIT_PULL_TIMEOUT_MS = 5_000
export const SYNC_QUIT_PUBLISH_TIMEOUT_MS = 5_000
export const SYNC_QUIT_PRESENCE_TIMEOUT_MS = 2_000
export const SYNC_PRESENCE_HEARTBEAT_MS = 300_000
export const SYNC_PRESENCE_WRITE_WAIT_MS = 10_000
export const SYNC_DEVICE_ACTIVE_MS = 600_000
export const SYNC_DEVICE_RETIRED_MS = 30 * 24 * 60 * 60 * 1000
export const SYNC_MEDIA_MISSING_REPORT_MS = 600_000

/** A snapshot that lists a blob may still be on its way, until its computer counts as retired. */
export const MEDIA_ORPHAN_GRACE_MS = SYNC_DEVICE_RETIRED_MS
