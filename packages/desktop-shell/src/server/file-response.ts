/*
 * Answers an HTTP request with a file from disk. `respondWithFile` opens the file, compares its
 * tag with the one the browser holds, works out the requested part and streams it. It returns
 * false before anything is written if there is no regular file at the path, which leaves the 404
 * to the caller. The open handle belongs to it until the end.
 */
import { type FileHandle, open } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { extname } from 'node:path'
import { pipeline } from 'node:stream/promises'

/**
 * Looked up by the extension in lower case, so keys must be lower case and keep their dot. Other
 * extensions are sent as plain bytes.
 */
const contentTypes: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.wasm': 'application/wasm',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.webp': 'image/webp',
  '.gif': 'image/gif',
  '.avif': 'image/avif',
  '.ico': 'image/x-icon',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
  '.ttf': 'font/ttf',
  '.otf': 'font/otf',
  '.mp3': 'audio/mpeg',
  '.m4a': 'audio/mp4',
  '.aac': 'audio/aac',
  '.ogg': 'audio/ogg',
  '.opus': 'audio/ogg',
  '.wav': 'audio/wav',
  '.flac': 'audio/flac',
  '.mp4': 'video/mp4',
  '.webm': 'video/webm',
}

type Range = { readonly start: number; readonly end: number }

/** The part that a `Range` header asks for, its end included; null when it lies outside the file. */
export function requestedRange(header: string | undefined, size: number): Range | 'all' | null {
  // Matches a single range only. Another unit, or a list such as `bytes=0-1,4-5`, leaves both
  // parts undefined and gets the whole file.
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(header ?? '') ?? []
  if (!first && !last) return 'all'
  // Without a first number the last one counts from the end: `bytes=-2` of 10 bytes starts at 8. A
  // count above the size starts at 0.
  const start = first ? Number(first) : Math.max(0, size - Number(last))
  const end = first && last ? Math.min(Number(last), size - 1) : size - 1
  // In an empty file no start is below the size, so a well-formed range gives null there.
  return start < size && start <= end ? { start, end } : null
}

/** Answers with a file, or the part of it that was asked for. False when there is no such file. */
export async function respondWithFile(
  path: string,
  request: IncomingMessage,
  response: ServerResponse,
  headers: Readonly<Record<string, string>>,
): Promise<boolean> {
  const file = await openFile(path)
  if (file === null) return false
  try {
    const { size, mtimeMs } = await file.stat()
    // Changes with the size or the modification time in whole milliseconds, without reading the
    // content.
    const etag = `"${size.toString(36)}-${Math.trunc(mtimeMs).toString(36)}"`
    if (request.headers['if-none-match'] === etag) {
      response.writeHead(304, headers).end()
      return true
    }
    const range = requestedRange(request.headers.range, size)
    if (range === null) {
      response.writeHead(416, { 'content-range': `bytes */${size}` }).end()
      return true
    }
    // For an empty file `end` is -1, which makes the length below come out as 0.
    const { start, end } = range === 'all' ? { start: 0, end: size - 1 } : range
    response.writeHead(range === 'all' ? 200 : 206, {
      ...headers,
      'content-type': contentTypes[extname(path).toLowerCase()] ?? 'application/octet-stream',
      'content-length': end - start + 1,
      'accept-ranges': 'bytes',
      etag,
      ...(range === 'all' ? {} : { 'content-range': `bytes ${start}-${end}/${size}` }),
    })
    // An empty file must not reach the stream, which rejects an end of -1. `autoClose` is off
    // because the `finally` block closes the handle.
    if (request.method === 'HEAD' || size === 0) response.end()
    else await pipeline(file.createReadStream({ start, end, autoClose: false }), response)
    return true
  } finally {
    await file.close()
  }
}

async function openFile(path: string): Promise<FileHandle | null> {
  const file = await open(path).catch(() => null)
  if (file === null) return null
  // Opening a folder can succeed too, so the kind is checked on the open handle, which is closed
  // again if it isn't a file.
  if ((await file.stat()).isFile()) return file
  await file.close()
  return null
}
