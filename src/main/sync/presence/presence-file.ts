import { join } from 'node:path'
import { type ReplacedDevice, replacedDeviceSchema } from '@shared/sync/snapshot-records'
import { z } from 'zod'
import { PRESENCE_FILE_NAME } from '../common/constants'
import { listOtherDevices, siblingDeviceDir } from '../common/folder-layout'
import { replaceSharedFile } from '../common/publish-file'
import { readRecordFile, toReadableJson } from '../common/record-files'
import { MAX_REPLACED_DEVICES } from '../state/sync-stores'

const MAX_PRESENCE_BYTES = 65_536

const presenceSchema = z.object({
  format: z.literal(1),
  /** A fresh token for every write, by which an installation knows its own file. */
  writer: z.string().min(1),
  /** Null once the program has closed or no longer syncs. */
  openSince: z.int().nonnegative().nullable(),
  lastSeen: z.int().nonnegative(),
  /** The snapshot this computer stands on. */
  tip: z.string().nullable(),
  /** The newest snapshot seen of each other computer. */
  seen: z.record(z.string(), z.string()),
  reads: z.int().positive().optional(),
  replaces: z.array(replacedDeviceSchema).max(MAX_REPLACED_DEVICES).optional(),
})

export type Presence = z.infer<typeof presenceSchema>

/** Presence is advisory: a file that can't be read counts as absent. */
export const readPresence = (deviceDir: string) =>
  readRecordFile(join(deviceDir, PRESENCE_FILE_NAME), presenceSchema, MAX_PRESENCE_BYTES)

export const writePresenceFile = (deviceDir: string, presence: Presence) =>
  replaceSharedFile(deviceDir, join(deviceDir, PRESENCE_FILE_NAME), {
    contents: toReadableJson(presence),
  })

export async function readOtherDevicesPresence(ownDeviceDir: string) {
  const byDevice = new Map<string, Presence>()
  for (const device of await listOtherDevices(ownDeviceDir)) {
    const presence = await readPresence(siblingDeviceDir(ownDeviceDir, device))
    if (presence) byDevice.set(device, presence)
  }
  return byDevice
}

/**
 * Tells whether a folder was left behind by a computer that lost its application data. Such a folder
 * never publishes again; one that shows activity after every claim on it counts once more.
 */
export function findReplacedFolders(others: Iterable<Presence>, own: readonly ReplacedDevice[]) {
  const claims = [...own, ...[...others].flatMap(({ replaces = [] }) => replaces)]
  return (device: string, latestActivity: number) =>
    claims.some(claim => claim.device === device && latestActivity <= claim.at)
}
