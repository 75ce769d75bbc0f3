import { basename, dirname } from 'node:path'
import { messageOf } from '@shared/utils/message-of'

type Wording = (file: string) => string

const refused: Wording = file =>
  `The system doesn’t let Larkspine use ${file}. It may be write-protected, or open in another program.`
const full: Wording = () =>
  'There is no room left on the disk. Make some room there, then try again.'
const missing: Wording = file =>
  `Larkspine can’t find ${file}. It may have been moved, renamed or deleted.`
const inTheWay: Wording = file =>
  `Something else is already called ${file}. Rename or move it, then try again.`
const unreachable: Wording = file =>
  `Larkspine can’t reach ${file}. Check that its disk is connected, then try again.`

const wordings = new Map<unknown, Wording>([
  ['EACCES', refused],
  ['EPERM', refused],
  ['EROFS', refused],
  ['EBUSY', refused],
  ['ENOSPC', full],
  ['EDQUOT', full],
  ['ENOENT', missing],
  ['ENOTDIR', missing],
  ['EEXIST', inTheWay],
  ['EIO', unreachable],
  ['ENXIO', unreachable],
  ['ENODEV', unreachable],
])

/**
 * The error to throw instead: what the system refused to do with a file, in the writer's words. Any
 * other error is returned unchanged.
 */
export function toReadableFileError(error: unknown): unknown {
  if (!isFileError(error)) return error
  const message = wordings.get(error.code)?.(nameFor(error))
  return message ? new Error(message, { cause: error }) : error
}

export const readableMessageOf = (error: unknown) => messageOf(toReadableFileError(error))

/** A program that can't be started carries the same codes, and is no file of the writer's. */
const isFileError = (error: unknown): error is NodeJS.ErrnoException & { dest?: string } =>
  error instanceof Error &&
  'syscall' in error &&
  typeof error.syscall === 'string' &&
  !error.syscall.startsWith('spawn')

/** Files are written under a hidden name first, which tells the writer nothing. */
function nameFor({ path, dest }: { readonly path?: string; readonly dest?: string }): string {
  if (!path) return 'a file'
  const isHidden = basename(path).startsWith('.')
  return `“${basename(isHidden ? (dest ?? dirname(path)) : path)}”`
}
