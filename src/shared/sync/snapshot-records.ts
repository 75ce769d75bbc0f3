import { z } from 'zod'

/** The records that place a snapshot in a workspace's history. They also arrive from other computers. */

export const UUID_PATTERN = '[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}'

export const uuidSchema = z.string().regex(new RegExp(`^${UUID_PATTERN}$`, 'i'))
export const sha256Schema = z.string().regex(/^[0-9a-f]{64}$/)

/** Device names become paths in the sync folder, so none may climb out of it. */
export const deviceFolderSchema = z
  .string()
  .refine(
    name => name !== '' && !name.startsWith('.') && !/[/\\]/.test(name) && !name.includes('\0'),
    "A computer's folder is one visible folder name",
  )

/** The last position that holds work of a writer; those after it only merged. Absent: the last of all. */
const workSchema = z.int().nonnegative().optional()

/** A line is the run of snapshots that one computer publishes, each on the one before. */
export const snapshotLineSchema = z.object({
  start: uuidSchema,
  position: z.int().positive(),
  work: workSchema,
})

export const snapshotReferenceSchema = z.object({
  device: deviceFolderSchema,
  id: uuidSchema,
  databaseSha256: sha256Schema,
  line: snapshotLineSchema,
})

/** "Builds on that computer's line up to this position." */
export const snapshotHandoffSchema = z.object({
  device: deviceFolderSchema,
  start: uuidSchema,
  through: z.int().positive(),
  work: workSchema,
})

const namedItemsSchema = z.object({
  /** The first few. */
  names: z.array(z.string()),
  count: z.int().nonnegative(),
})

/** What was done on one computer since it last agreed with another. */
export const sideChangesSchema = z.object({
  edited: namedItemsSchema,
  created: namedItemsSchema,
  deleted: namedItemsSchema,
  hasStructuredChanges: z.boolean(),
})

/** What that computer's line holds after this position gave way to another version. */
export const setAsideLineSchema = z.object({
  device: deviceFolderSchema,
  start: uuidSchema,
  after: z.int().nonnegative(),
  /** The computer on which the writer chose. */
  chosenOn: deviceFolderSchema,
  changes: sideChangesSchema.optional(),
})

/** The latest snapshot that brought a restored backup, and the time of that backup. */
export const lastRestoreSchema = z.object({
  device: deviceFolderSchema,
  line: snapshotLineSchema,
  restoredFrom: z.int().nonnegative(),
})

export const snapshotTipSchema = z.object({
  reference: snapshotReferenceSchema,
  ancestry: z.array(snapshotHandoffSchema),
  lastRestore: lastRestoreSchema.optional(),
  setAside: z.array(setAsideLineSchema).optional(),
})

export const replacedDeviceSchema = z.object({
  device: z.string().min(1),
  at: z.int().nonnegative(),
})

export const syncWorkspaceStateSchema = z.object({
  /** The snapshot this computer last published or adopted. */
  tip: snapshotTipSchema.nullable(),
  /** The other side of a divergence that was settled here and is not published yet. */
  merged: snapshotTipSchema.optional(),
  /** The hash that means "unchanged since the tip", when migrations made it differ from the tip's. */
  localSha256: z.string().optional(),
  /** The time of a backup restored since the tip. */
  restoredFrom: z.int().nonnegative().optional(),
  /** The workspace that this untouched one joins. */
  join: z.string().optional(),
})

export type SnapshotLine = z.infer<typeof snapshotLineSchema>
export type SnapshotReference = z.infer<typeof snapshotReferenceSchema>
export type SnapshotHandoff = z.infer<typeof snapshotHandoffSchema>
export type SideChanges = z.infer<typeof sideChangesSchema>
export type SetAsideLine = z.infer<typeof setAsideLineSchema>
export type SnapshotTip = z.infer<typeof snapshotTipSchema>
export type ReplacedDevice = z.infer<typeof replacedDeviceSchema>
export type SyncWorkspaceState = z.infer<typeof syncWorkspaceStateSchema>
