import type { IncomingMessage } from 'node:http'
import { request } from 'node:https'
import { onlineActivity } from '@main/services/online-activity'
import { normalizeExternalUrl } from './external-url'
import { guardedLookup, isSafePreviewTarget } from './preview-address-guard'
import { type PreviewPage, readPreviewPage } from './read-preview-page'

export type ExternalLinkPreviewMetadata = PreviewPage & {
  readonly url: string
  readonly domain: string
}

const PREVIEW_FETCH_TIMEOUT_MS = 6000
const PREVIEW_MAX_HTML_BYTES = 512 * 1024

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
  const { url, domain } = normalizeExternalUrl(address)
  const html = isSafePreviewTarget(url) ? await loadHtml(url) : null
  return { url, domain, ...(html === null ? emptyPage : readPreviewPage(html, url)) }
}

async function loadHtml(url: string): Promise<string | null> {
  try {
    return await onlineActivity.track('link-preview', async () => {
      const response = await fetchPreviewDocument(url)
      try {
        return isReadable(response) ? await readPreviewHtml(response) : null
      } finally {
        response.destroy()
      }
    })
  } catch {
    return null
  }
}

/** One request on a connection of its own. A redirect is an answer like any other: it isn't followed. */
function fetchPreviewDocument(url: string): Promise<IncomingMessage> {
  return new Promise((resolve, reject) => {
    request(url, {
      agent: false,
      headers: {
        accept: 'text/html,application/xhtml+xml',
        'user-agent': 'Larkspine link preview',
      },
      lookup: guardedLookup,
      signal: AbortSignal.timeout(PREVIEW_FETCH_TIMEOUT_MS),
    })
      .once('response', resolve)
      .on('error', reject)
      .end()
  })
}

function isReadable({ statusCode = 0, headers }: IncomingMessage): boolean {
  const isHtml = headers['content-type']?.toLowerCase().includes('text/html') ?? false
  const isShort = !(Number(headers['content-length']) > PREVIEW_MAX_HTML_BYTES)
  return statusCode >= 200 && statusCode < 300 && isHtml && isShort
}

async function readPreviewHtml(response: AsyncIterable<Buffer>): Promise<string> {
  const chunks: Buffer[] = []
  let size = 0
  for await (const chunk of response) {
    chunks.push(chunk.subarray(0, PREVIEW_MAX_HTML_BYTES - size))
    size += chunk.length
    if (size >= PREVIEW_MAX_HTML_BYTES) break
  }
  return new TextDecoder().decode(Buffer.concat(chunks))
}
