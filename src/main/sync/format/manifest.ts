import { isListedMediaPath } from '@main/storage/workspace-paths'
import {
  deviceFolderSchema,
  lastRestoreSchema,
  type SnapshotHandoff,
  type SnapshotTip,
  setAsideLineSchema,
  sha256Schema,
  snapshotHandoffSchema,
  snapshotLineSchema,
  snapshotReferenceSchema,
  UUID_PATTERN,
  uuidSchema,
} from '@shared/sync/snapshot-records'
import { z } from 'zod'
import { MAX_DELTAS, MAX_HANDOFFS, SNAPSHOT_FORMAT } from '../common/constants'
import { MAX_LISTED_PROJECTS, MAX_PROJECT_NAME_LENGTH } from './database-facts'
import {
  descendsFrom,
  findCommonAncestorHandoffs,
  holdsWorkOf,
  isLineConsistent,
  type SnapshotLineage,
  tipLineage,
} from './lineage'

const databaseFileSchema = (kind: 'db' | 'delta') =>
  z.object({
    file: z.string().regex(new RegExp(String.raw`^${UUID_PATTERN}\.${kind}\.zst$`)),
    /** Of the compressed bytes. */
    sha256: sha256Schema,
    size: z.int().positive(),
  })

export const snapshotBaseFileSchema = databaseFileSchema('db')
export const snapshotDeltaFileSchema = databaseFileSchema('delta')

export const snapshotMediaFileSchema = z.object({
  path: z
    .string()
    .refine(isListedMediaPath, 'Media paths stay inside the workspace and never name its database'),
  sha256: sha256Schema,
  size: z.int().nonnegative(),
  /** The other computer whose folder holds the blob. */
  device: deviceFolderSchema.optional(),
})

const manifestFieldsSchema = z.object({
  format: z.literal(SNAPSHOT_FORMAT),
  formatVersion: z.literal([2, 3]),
  id: uuidSchema,
  createdAt: z.int().nonnegative(),
  workspace: uuidSchema,
  device: deviceFolderSchema,
  appVersion: z.string(),
  schemaVersion: z.int().nonnegative(),
  parent: snapshotReferenceSchema.nullable(),
  line: snapshotLineSchema,
  ancestry: z.array(snapshotHandoffSchema).max(MAX_HANDOFFS),
  /** The other lines, which older versions don't read. */
  olderAncestry: z.array(snapshotHandoffSchema).optional(),
  database: z.object({
    /** The page-hash root of the assembled database. */
    sha256: sha256Schema,
    size: z.int().positive(),
    base: snapshotBaseFileSchema,
    deltas: z.array(snapshotDeltaFileSchema).max(MAX_DELTAS),
  }),
  media: z.array(snapshotMediaFileSchema),
  restoredFrom: z.int().nonnegative().optional(),
  lastRestore: lastRestoreSchema.optional(),
  merged: snapshotReferenceSchema.optional(),
  setAside: z.array(setAsideLineSchema).max(MAX_HANDOFFS).optional(),
  projects: z.array(z.string().max(MAX_PROJECT_NAME_LENGTH)).max(MAX_LISTED_PROJECTS).optional(),
  reads: z.int().positive().optional(),
})

const manifestWithAllLinesSchema = manifestFieldsSchema.transform(
  ({ olderAncestry = [], ancestry, ...manifest }) => ({
    ...manifest,
    ancestry: [...ancestry, ...olderAncestry],
  }),
)

export type SnapshotManifest = z.infer<typeof manifestWithAllLinesSchema>
export type SnapshotDatabaseFile = SnapshotManifest['database']['base']
export type SnapshotMediaFile = SnapshotManifest['media'][number]

const areMediaReferencesConsistent = ({ media, formatVersion, device }: SnapshotManifest) =>
  media.every(file => !file.device || (formatVersion === 3 && file.device !== device))

export const snapshotManifestSchema = manifestWithAllLinesSchema
  .refine(isLineConsistent, 'The line does not follow from the parent')
  .refine(
    areMediaReferencesConsistent,
    "Media references need format 3 and another computer's folder",
  )

/** What lies in the folder. */
export function toManifestFile(manifest: SnapshotManifest): z.input<typeof manifestFieldsSchema> {
  const { ancestry } = manifest
  if (ancestry.length <= MAX_HANDOFFS) return manifest
  const [newer, olderAncestry] = [ancestry.slice(0, MAX_HANDOFFS), ancestry.slice(MAX_HANDOFFS)]
  return { ...manifest, ancestry: newer, olderAncestry }
}

export const toSnapshotTip = (manifest: SnapshotManifest): SnapshotTip => ({
  reference: {
    device: manifest.device,
    id: manifest.id,
    databaseSha256: manifest.database.sha256,
    line: manifest.line,
  },
  ancestry: manifest.ancestry,
  lastRestore:
    manifest.restoredFrom === undefined
      ? manifest.lastRestore
      : { device: manifest.device, line: manifest.line, restoredFrom: manifest.restoredFrom },
  setAside: manifest.setAside,
})

export const databaseFilesOf = ({
  base,
  deltas,
}: Pick<SnapshotManifest['database'], 'base' | 'deltas'>) => [base, ...deltas]

export const newestFirst = (manifests: readonly SnapshotManifest[]) =>
  manifests.toSorted((a, b) => b.createdAt - a.createdAt || (a.id < b.id ? 1 : -1))

/** The last that one computer published, whose clock may have been put back since an earlier one. */
export const lastPublished = (manifests: readonly SnapshotManifest[]) =>
  newestFirst(manifests).find(
    each => !manifests.some(other => other.id !== each.id && descendsFrom(other, each)),
  )

/** The snapshots that the tip neither is nor builds on, newest first, without those that others build on. */
export function findFreshSnapshots(tip: SnapshotTip | null, remote: readonly SnapshotManifest[]) {
  const unknown = remote.filter(manifest => !tip || !descendsFrom(tipLineage(tip), manifest))
  const isSuperseded = (old: SnapshotManifest) =>
    unknown.some(other => descendsFrom(other, old) && !descendsFrom(old, other))
  const heads = newestFirst(unknown.filter(each => !isSuperseded(each)))
  return tip ? heads.filter(each => isNewsTo(tip, each)) : heads
}

/**
 * Of several merges of the same work, all computers go on with the one whose computer's name sorts first.
 * Else they would merge each other's merges for ever.
 */
function isNewsTo(tip: SnapshotTip, manifest: SnapshotManifest): boolean {
  const held = tipLineage(tip)
  if (!holdsWorkOf(held, manifest)) return true
  if (!holdsWorkOf(manifest, held)) return false
  return descendsFrom(manifest, tip.reference) || manifest.device < tip.reference.device
}

/**
 * The newest of the given snapshots that both build on; after crossed merges there are several.
 * `isCertain` is false when an even newer one is missing, which may yet be `isArriving`.
 */
export function findCommonAncestors(
  local: SnapshotLineage,
  remote: SnapshotLineage,
  manifests: readonly SnapshotManifest[],
) {
  const latest = findCommonAncestorHandoffs(local, remote)
  const shared = [...new Set(latest.flatMap(line => findLatestOn(line, manifests) ?? []))]
  const isOlder = (each: SnapshotManifest, other: SnapshotManifest) =>
    descendsFrom(other, each) && !descendsFrom(each, other)
  const snapshots = newestFirst(shared.filter(each => !shared.some(other => isOlder(each, other))))
  const missing = latest.filter(
    ({ device, start, through }) =>
      !snapshots.some(each => descendsFrom(each, { device, line: { start, position: through } })),
  )
  const isArriving = missing.some(line => isGapAmongNewest(line, manifests))
  return { snapshots, isCertain: missing.length === 0, isArriving }
}

const NEWEST_KEPT_BY_ALL = 3

/**
 * Whatever its version, a computer leaves its newest snapshots in the folder: one missing between them is on its
 * way. One from before the oldest never comes, as after all computers went over to another folder.
 */
function isGapAmongNewest(
  { device, start, through }: SnapshotHandoff,
  manifests: readonly SnapshotManifest[],
): boolean {
  const lines = manifests.filter(each => each.device === device).map(({ line }) => line)
  const older = lines.filter(line => line.start === start && line.position < through)
  const newer = lines.filter(line => !older.includes(line))
  const isBetween = older.length > 0 && newer.some(line => line.start === start)
  return isBetween && newer.length < NEWEST_KEPT_BY_ALL
}

/**
 * Where the folder lacks a snapshot, as after a change to another folder, the next one serves if nothing was
 * written in between.
 */
function findLatestOn(
  { device, start, through }: SnapshotHandoff,
  manifests: readonly SnapshotManifest[],
) {
  const repeated = manifests.flatMap(manifest => {
    const { parent, merged, database } = manifest
    const repeatsParent = !merged && parent?.databaseSha256 === database.sha256
    return repeatsParent ? { manifest, place: parent } : []
  })
  return [...manifests.map(manifest => ({ manifest, place: manifest })), ...repeated]
    .filter(({ place }) => place.device === device && place.line.start === start)
    .filter(({ place }) => place.line.position <= through)
    .toSorted((a, b) => b.place.line.position - a.place.line.position)[0]?.manifest
}
