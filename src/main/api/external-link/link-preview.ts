/*
 * Fetches what the preview of an external link shows: the details a page gives of itself, or a
 * picture as a data URL. Both go through `load`, which checks the address, makes the request under
 * activity tracking, hands the response to a reader and destroys it afterwards. A refused address,
 * a failed request and a failed read all end as null there, so a silent page still yields its
 * address and domain with empty details.
 */
import type { IncomingMessage } from 'node:http'
import { request } from 'node:https'
import { onlineActivity } from '@main/services/online-activity'
import { normalizeExternalUrl } from '../external-link-index/external-url'
import { guardedLookup, isSafePreviewTarget } from './preview-address-guard'
import { type PreviewPage, readPreviewPage } from './read-preview-page'

export type ExternalLinkPreviewMetadata = PreviewPage & {
  readonly url: string
  readonly domain: string
}

const PREVIEW_FETCH_TIMEOUT_MS = 6000
const PREVIEW_MAX_HTML_BYTES = 512 * 1024
const PREVIEW_MAX_PICTURE_BYTES = 2 * 1024 * 1024

const emptyPage: PreviewPage = {
  title: null,
  description: null,
  imageUrl: null,
  siteName: null,
  faviconUrl: null,
}

/** What the page behind a link is about. Without an answer, the address speaks for itself. */
export async function getExternalLinkPreviewMetadata(
  address: string,
): Promise<ExternalLinkPreviewMetadata> {
  // This runs outside the catch in `load`, so an error thrown here reaches the caller instead of
  // becoming an empty preview.
  const { url, domain } = normalizeExternalUrl(address)
  const html = await loadHtml(url)
  return { url, domain, ...(html === null ? emptyPage : readPreviewPage(html, url)) }
}

/** A picture that such a page names, as a data URL; null for anything else, and for a large one. */
export function getExternalLinkPicture(url: string): Promise<string | null> {
  return load(url, 'image/*', async response => {
    const type = /^image\/[a-z\d.+-]+/i.exec(response.headers['content-type'] ?? '')?.[0]
    if (!type || !isReadable(response, PREVIEW_MAX_PICTURE_BYTES)) return null
    // One byte more than the limit is asked for: 2097152 bytes pass, while a 2097153rd shows that
    // the picture is too large, and it is refused rather than cut.
    const bytes = await readAtMost(response, PREVIEW_MAX_PICTURE_BYTES + 1)
    if (bytes.length > PREVIEW_MAX_PICTURE_BYTES) return null
    return `data:${type};base64,${bytes.toString('base64')}`
  })
}

const loadHtml = (url: string) =>
  load(url, 'text/html,application/xhtml+xml', async response => {
    const isHtml = response.headers['content-type']?.toLowerCase().includes('text/html')
    if (!isHtml || !isReadable(response, PREVIEW_MAX_HTML_BYTES)) return null
    // A page that declares no length is cut at the limit and still read, unlike a picture, because
    // its beginning is useful alone.
    return new TextDecoder().decode(await readAtMost(response, PREVIEW_MAX_HTML_BYTES))
  })

async function load(
  url: string,
  accept: string,
  read: (response: IncomingMessage) => Promise<string | null>,
): Promise<string | null> {
  if (!isSafePreviewTarget(url)) return null
  try {
    return await onlineActivity.track('link-preview', async () => {
      const response = await fetchPreviewDocument(url, accept)
      try {
        // Without `await` here, `finally` would destroy the response before the reader had
        // finished.
        return await read(response)
      } finally {
        response.destroy()
      }
    })
  } catch {
    return null
  }
}

/** One request on a connection of its own. A redirect is an answer like any other: it isn't followed. */
function fetchPreviewDocument(url: string, accept: string): Promise<IncomingMessage> {
  return new Promise((resolve, reject) => {
    request(url, {
      agent: false,
      headers: { accept, 'user-agent': 'Larkspine link preview' },
      lookup: guardedLookup,
      signal: AbortSignal.timeout(PREVIEW_FETCH_TIMEOUT_MS),
    })
      .once('response', resolve)
      .on('error', reject)
      .end()
  })
}

function isReadable({ statusCode = 0, headers }: IncomingMessage, mostBytes: number): boolean {
  // A missing length becomes NaN, and no comparison with NaN is true, so the negated form lets it
  // pass; `readAtMost` then sets the bound.
  const isShort = !(Number(headers['content-length']) > mostBytes)
  return statusCode >= 200 && statusCode < 300 && isShort
}

async function readAtMost(response: AsyncIterable<Buffer>, mostBytes: number): Promise<Buffer> {
  const chunks: Buffer[] = []
  let size = 0
  for await (const chunk of response) {
    // With a limit of 10 and chunks of 6 and 8 bytes, the second is trimmed to 4, `size` becomes
    // 14 and the loop ends.
    chunks.push(chunk.subarray(0, mostBytes - size))
    size += chunk.length
    if (size >= mostBytes) break
  }
  return Buffer.concat(chunks)
}
