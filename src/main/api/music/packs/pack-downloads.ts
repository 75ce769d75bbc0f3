/*
 * Fetches the catalog, tracks and covers of the music library, each with its own time limit.
 * Catalog and track errors reach the caller, while a failed cover only leads to null. A track is
 * streamed to a file the caller names and is checked as it arrives; a cover is read whole and then
 * written to its final place.
 */
import { createHash } from 'node:crypto'
import { open } from 'node:fs/promises'
import { dirname } from 'node:path'
import { fileHostUrl } from '@main/services/hosts'
import { onlineActivity } from '@main/services/online-activity'
import { limitedChunks, readLimited } from '@main/services/read-limited'
import { writeFileAtomic } from '@main/storage/atomic-write'
import type { PackTrack } from '@shared/music/music-records'
import { parseJson } from '@shared/utils/parse-json'
import { createMusicFolder, isFile } from '../music-folder'
import { COVER_PATH, type PackManifest, validateMusicPackManifest } from './pack-manifest'
import { packPath } from './pack-state'

const CATALOG_TIMEOUT_MS = 15_000
const COVER_TIMEOUT_MS = 30_000
const TRACK_TIMEOUT_MS = 180_000
const MAX_CATALOG_BYTES = 1_000_000
const MAX_COVER_BYTES = 10_000_000

/** The time-out covers `read`, too. */
const request = <Result>(
  path: string,
  timeoutMs: number,
  read: (response: Response) => Promise<Result>,
) =>
  onlineActivity.track('music', async () => {
    const url = fileHostUrl(`/Larkspine/music-library/main/${path}`)
    return read(await fetch(url, { signal: AbortSignal.timeout(timeoutMs) }))
  })

export const fetchManifest = (): Promise<PackManifest> =>
  request('manifest.json', CATALOG_TIMEOUT_MS, async response => {
    if (!response.ok) throw new Error(`Music catalog unavailable (HTTP ${response.status}).`)
    if (!response.body) throw new Error('Music catalog unavailable.')
    // The limit applies while reading, before any parsing. The result is validated before anyone
    // gets to see it.
    const bytes = await readLimited(response, MAX_CATALOG_BYTES, 'Music catalog is too large.')
    return validateMusicPackManifest(parseJson(bytes.toString('utf8')))
  })

export const downloadTrack = ({ file, title, sizeBytes, sha256 }: PackTrack, target: string) =>
  request(file, TRACK_TIMEOUT_MS, async response => {
    if (!response.ok || !response.body) throw new Error(`Could not download ${title}.`)
    const hash = createHash('sha256')
    let received = 0
    // `wx` fails if the file exists, so a download never overwrites or extends another one.
    const output = await open(target, 'wx')
    try {
      // More bytes than the catalog announced end the download at once. Too few pass through here
      // and are caught by the final check.
      for await (const chunk of limitedChunks(response, sizeBytes, `Invalid size for ${title}.`)) {
        hash.update(chunk)
        received += chunk.length
        // A failed write gets a message of its own, so a full disk does not look like a network
        // problem.
        await output.appendFile(chunk).catch(cause => {
          throw new Error(`Could not save ${title}.`, { cause })
        })
      }
    } finally {
      // The file is closed on failure too, but not deleted: clearing a partial download is up to
      // the caller.
      await output.close()
    }
    if (received !== sizeBytes || hash.digest('hex') !== sha256)
      throw new Error(`Checksum failed for ${title}.`)
  })

/**
 * Cover downloads under way, by image path, so that simultaneous requests for one cover share a
 * single download.
 */
const coverDownloads = new Map<string, Promise<void>>()

/** The file of a collection's cover; null when it isn't there and cannot be fetched. */
export async function findPackCover(image: string, { mayDownload }: { mayDownload: boolean }) {
  if (!COVER_PATH.test(image)) return null
  const path = packPath(image)
  if (mayDownload && !(await isFile(path))) {
    // The failure is swallowed before the promise is stored, so nobody who waits for it can be
    // rejected.
    const download = coverDownloads.get(image) ?? downloadCover(image).catch(() => {})
    coverDownloads.set(image, download)
    await download
    coverDownloads.delete(image)
  }
  // The disk has the last word: whether the download worked shows in whether the file is there
  // now.
  return (await isFile(path)) ? path : null
}

const downloadCover = (image: string) =>
  request(image, COVER_TIMEOUT_MS, async response => {
    if (!response.ok || !response.body) return
    const bytes = await readLimited(response, MAX_COVER_BYTES, 'Cover is too large.')
    // A cover may be wanted before anything was installed, when its folder does not exist yet.
    await createMusicFolder(dirname(packPath(image)))
    await writeFileAtomic(packPath(image), bytes)
  })
