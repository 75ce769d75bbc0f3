import { statfs } from 'node:fs/promises'

const LEAST_ROOM_BYTES = 1024 * 1024

/** Fails as a write would: a browser that finds no room on the disk only stops to answer. */
export async function refuseFullDisk(folder: string): Promise<void> {
  const { bavail, bsize } = await statfs(folder)
  if (bavail * bsize >= LEAST_ROOM_BYTES) return
  const facts = { code: 'ENOSPC', syscall: 'write', path: folder }
  throw Object.assign(new Error('ENOSPC: no space left on device'), facts)
}
