import { closeSync, fstatSync, openSync, readSync } from 'node:fs'
import type { DatabaseImage } from './page-hashes'

/**
 * Reads a file piece by piece; it blocks, so it belongs on the worker thread. Never pass the live
 * database: closing any descriptor of a file drops the POSIX locks that SQLite holds on it.
 */
export function withFileImage<Result>(
  path: string,
  work: (image: DatabaseImage) => Result,
): Result {
  const file = openSync(path, 'r')
  let buffer = Buffer.alloc(0)
  const read = (position: number, length: number) => {
    if (buffer.length < length) buffer = Buffer.allocUnsafe(length)
    let filled = 0
    while (filled < length) {
      const count = readSync(file, buffer, filled, length - filled, position + filled)
      if (count === 0) break
      filled += count
    }
    return buffer.subarray(0, filled)
  }
  try {
    return work({ size: fstatSync(file).size, read })
  } finally {
    closeSync(file)
  }
}

const CHUNK_BYTES = 1024 * 1024

/** Each chunk is valid until the next is asked for. */
export function* chunksOfImage(image: DatabaseImage): Generator<Buffer> {
  for (let position = 0; position < image.size; position += CHUNK_BYTES) {
    yield image.read(position, Math.min(CHUNK_BYTES, image.size - position))
  }
}
