import { join } from 'node:path'
import { sha256Schema, uuidSchema } from '@shared/sync/snapshot-records'
import { z } from 'zod'
import { readRecordFile, writeCacheFile } from '../common/record-files'
import { type SnapshotManifest, snapshotMediaFileSchema } from '../format/manifest'
import { getSyncStagingDir } from '../state/staging'

/** One file a workspace in the staging folder; a damaged one reads as null. */
function stagedRecord<Schema extends z.ZodType>(folder: string, schema: Schema) {
  const pathFor = (uuid: string) => join(getSyncStagingDir(), folder, `${uuid}.json`)
  return {
    read: (uuid: string) => readRecordFile(pathFor(uuid), schema),
    write: (uuid: string, record: z.output<Schema>) =>
      writeCacheFile(pathFor(uuid), JSON.stringify(record)),
  }
}

const mediaHashCacheSchema = z.record(
  z.string(),
  z.object({ size: z.number(), mtimeMs: z.number(), ctimeMs: z.number(), sha256: sha256Schema }),
)

export type MediaHashCache = z.infer<typeof mediaHashCacheSchema>

/** Spares hashing files that did not change, by workspace path. */
export const mediaHashCaches = stagedRecord('media-hashes', mediaHashCacheSchema)

/** When each of this computer's blobs was first found listed by no manifest. */
export const mediaOrphans = stagedRecord(
  'media-orphans',
  z.record(sha256Schema, z.int().nonnegative()),
)

const mediaBaselines = stagedRecord(
  'media-baselines',
  z.object({ snapshotId: uuidSchema, media: z.array(snapshotMediaFileSchema) }),
)

/** The media of the snapshot this computer stands on: tells "deleted there" from "added here". */
export const writeMediaBaseline = ({ workspace, id, media }: SnapshotManifest) =>
  mediaBaselines.write(workspace, { snapshotId: id, media })

/** Null unless the baseline is that of the given snapshot. */
export async function readMediaBaseline(uuid: string, snapshotId: string | undefined) {
  const baseline = await mediaBaselines.read(uuid)
  return baseline && baseline.snapshotId === snapshotId ? baseline.media : null
}
