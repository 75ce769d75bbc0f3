import { type Stats, statSync } from 'node:fs'

/** Changes with every write: programs can set the modification time, but not the change time. */
export const signatureOf = ({ size, mtimeMs, ctimeMs }: Stats) => `${size}:${mtimeMs}:${ctimeMs}`

/** Null when the file can't be examined. */
export function describeFile(path: string): string | null {
  try {
    return signatureOf(statSync(path))
  } catch {
    return null
  }
}
