import { join, relative } from 'node:path'
import { pathExists } from '@main/storage/paths'
import { withoutBrokenCharacters } from '@shared/content/broken-characters'
import { cutToBytes, isDeviceName, MAX_FILE_NAME_BYTES } from '@shared/storage/file-name'

// biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it is about
const FORBIDDEN = /[<>:"/\\|?*\u0000-\u001f]/g
/** Names that lead out of their folder, also on Windows, which drops spaces and dots at the end. */
const DOTS_ONLY = /^ *\.\.? *$/
const PATH_SEPARATOR = /[/\\]/
const MAX_LENGTH = 120
/** Room for a number or a time, and the extension. */
const SUFFIX_BYTES = 20
const MAX_NUMBERED_NAMES = 1000

export function sanitizeReadableBackupPathPart(text: string): string {
  const cleaned = text.trim().replace(FORBIDDEN, '').replace(/\s+/g, ' ').slice(0, MAX_LENGTH)
  const name = cutToBytes(withoutBrokenCharacters(cleaned), MAX_FILE_NAME_BYTES - SUFFIX_BYTES)
  if (!name.trim()) return 'Untitled'
  return DOTS_ONLY.test(name) || isDeviceName(name)
    ? `_${name.replace(/^[. ]+$/, dots => dots.replaceAll('.', '_'))}`
    : name
}

/**
 * Whether a recorded path means this file. The folder chosen for the copies may have been moved since,
 * or carried to another system, so only the part below it counts.
 */
export function isRecordedFile(destination: string, path: string, recorded: unknown): boolean {
  if (typeof recorded !== 'string') return false
  const parts = relative(destination, path).split(PATH_SEPARATOR)
  return recorded.split(PATH_SEPARATOR).slice(-parts.length).join() === parts.join()
}

/** The first of "Title", "Title 2", … that is free or is the document's own file. */
export async function resolveFilename(
  folder: string,
  title: string,
  extension: string,
  isOwn: (path: string) => boolean,
): Promise<string> {
  const base = sanitizeReadableBackupPathPart(title)
  for (let number = 1; number <= MAX_NUMBERED_NAMES; number += 1) {
    const path = join(folder, `${base}${number > 1 ? ` ${number}` : ''}.${extension}`)
    if (isOwn(path) || !(await pathExists(path))) return path
  }
  return join(folder, `${base}-${Date.now()}.${extension}`)
}
