import { verify } from 'node:crypto'
import { z } from 'zod'
import type { Installation } from './installation'

const SYSTEM = `${process.platform}-${process.arch}`
const FEED_TIMEOUT_MS = 20_000
const MOST_FEED_BYTES = 256 * 1024

const releaseSchema = z.object({
  // both end up in paths
  version: z.string().regex(/^\d+\.\d+\.\d+$/),
  file: z.string().regex(/^\w[\w.-]*$/),
  /** Signed with the rest, so that another system's release cannot be passed off as ours. */
  system: z.literal(SYSTEM),
  size: z.int().positive(),
  sha256: z.string(),
  releaseDate: z.string(),
  releaseNotes: z.string().optional(),
})

export type Release = z.output<typeof releaseSchema>

export const isNewerVersion = (offered: string, running: string) =>
  offered.localeCompare(running, 'en', { numeric: true }) > 0

function unreachable(cause: unknown): never {
  throw new Error('The update server could not be reached.', { cause })
}

/** The body of a file of this system's feed. */
export async function fetchFromFeed(
  { feedUrl }: Installation,
  file: string,
  signal: AbortSignal,
): Promise<AsyncIterable<Uint8Array>> {
  const response = await fetch(new URL(`${SYSTEM}/${file}`, feedUrl), { signal }).catch(unreachable)
  if (!response.ok || !response.body)
    throw new Error(`The update server answered with status ${response.status}.`)
  return response.body as unknown as AsyncIterable<Uint8Array>
}

/** Nothing of the feed is believed, or even parsed, before its signature holds. */
export async function readLatestRelease(installation: Installation): Promise<Release> {
  const [feed, signature] = await Promise.all([
    readSmallFile(installation, 'latest.json'),
    readSmallFile(installation, 'latest.json.sig'),
  ])
  if (!verify(null, feed, installation.publicKey, signature))
    throw new Error('The code signature of the update feed is not valid.')
  const release = releaseSchema.safeParse(JSON.parse(feed.toString()))
  if (!release.success)
    throw new Error('The update feed offers nothing that fits this computer.', {
      cause: release.error,
    })
  return release.data
}

async function readSmallFile(installation: Installation, file: string): Promise<Buffer> {
  const body = await fetchFromFeed(installation, file, AbortSignal.timeout(FEED_TIMEOUT_MS))
  const bytes = await readStart(body).catch(unreachable)
  if (bytes.length > MOST_FEED_BYTES)
    throw new Error('The update server sent something other than a feed.')
  return bytes
}

async function readStart(body: AsyncIterable<Uint8Array>): Promise<Buffer> {
  let bytes = Buffer.alloc(0)
  for await (const chunk of body) {
    bytes = Buffer.concat([bytes, chunk])
    if (bytes.length > MOST_FEED_BYTES) break
  }
  return bytes
}
