import { websiteUrl } from './hosts'
import { onlineActivity } from './online-activity'

const REQUEST_TIMEOUT_MS = 10_000

export type OnlineRequest = {
  readonly method?: 'GET' | 'POST'
  readonly token?: string
  readonly body?: object
  readonly signal?: AbortSignal
}

/** The one way to the web service: no cookies, no redirects, no cache. */
export async function requestOnline(
  path: string,
  { method = 'POST', token, body, signal }: OnlineRequest,
): Promise<Response> {
  // `AbortSignal.any` holds a timeout signal weakly in Node 20: once collected, it never fires.
  const request = new AbortController()
  setTimeout(() => request.abort(), REQUEST_TIMEOUT_MS).unref()
  signal?.throwIfAborted()
  signal?.addEventListener('abort', () => request.abort())
  const response = await fetch(websiteUrl(path), {
    method,
    credentials: 'omit',
    redirect: 'error',
    headers: {
      'Cache-Control': 'no-store',
      ...(token && { Authorization: `Bearer ${token}` }),
      ...(body && { 'Content-Type': 'application/json' }),
    },
    body: body && JSON.stringify(body),
    signal: request.signal,
  })
  signal?.throwIfAborted()
  return response
}

type UpdateCount = {
  readonly fromVersion: string
  readonly toVersion: string
  readonly platform: string
  readonly arch: string
}

/** Counts a finished update download. Carries no identifier, and doesn't depend on Online being on. */
export async function reportUpdateCount(body: UpdateCount): Promise<void> {
  await onlineActivity.track('update-count', () => requestOnline('/api/update-counts', { body }))
}
