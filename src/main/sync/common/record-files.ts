import { mkdir, readFile, rename, stat, writeFile } from 'node:fs/promises'
import { dirname } from 'node:path'
import type { z } from 'zod'

/** Null for a file that is missing, too large, unreadable or not what the schema describes. */
export async function readRecordFile<Schema extends z.ZodType>(
  path: string,
  schema: Schema,
  maxBytes = Number.POSITIVE_INFINITY,
): Promise<z.output<Schema> | null> {
  try {
    const facts = await stat(path)
    if (!facts.isFile() || facts.size > maxBytes) return null
    return schema.parse(JSON.parse(await readFile(path, 'utf8')))
  } catch {
    return null
  }
}

/** Whole or not at all, but not flushed: a cache that is lost only costs time. */
export async function writeCacheFile(path: string, content: string | Uint8Array): Promise<void> {
  await mkdir(dirname(path), { recursive: true })
  await writeFile(`${path}.tmp`, content)
  await rename(`${path}.tmp`, path)
}

export const toReadableJson = (record: unknown) => `${JSON.stringify(record, null, 2)}\n`
