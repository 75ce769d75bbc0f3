import { join } from 'node:path'
import { z } from 'zod'
import { writeFileAtomic } from '../../storage/atomic-write'
import { walkFileSizes } from '../../storage/file-sizes'
import { readOptionalFile } from '../../storage/folder-access'
import { isListedMediaPath } from '../../storage/workspace-paths'
import { debugLogger } from '../../utils/logger'

const BACKUP_MEDIA_FILE = 'backup-media.json'

export const mediaListPath = (backupFolder: string) => join(backupFolder, BACKUP_MEDIA_FILE)

const mediaFileSchema = z.object({
  /** Below the data folder, with `/` between the names. */
  path: z.string().refine(isListedMediaPath),
  size: z.number(),
  modifiedAt: z.number(),
  /** Its name in the media store; none until it was copied there. */
  stored: z
    .string()
    .regex(/^[0-9a-f]{64}(?:\.[a-z0-9]{1,10})?$/)
    .optional(),
})

const mediaListSchema = z.object({ files: z.array(mediaFileSchema) })

/** A picture, a song or another file beside the database, as it was when the backup was taken. */
export type BackupMediaFile = z.infer<typeof mediaFileSchema>

type MediaList = readonly BackupMediaFile[]

let last: { readonly text: string; readonly files: MediaList } | undefined

/** Null for a backup of an earlier release, which knew only the database. */
export async function readMediaList(backupFolder: string): Promise<MediaList | null> {
  const text = await readOptionalFile(mediaListPath(backupFolder))
  if (text === null) return null
  // most backups list the same files as the one before
  if (last?.text !== text) last = { text, files: mediaListSchema.parse(JSON.parse(text)).files }
  return last.files
}

/** For those to whom a backup with a damaged list is one of the texts alone. */
export async function readUsableMediaList(backupFolder: string): Promise<MediaList | null> {
  try {
    return await readMediaList(backupFolder)
  } catch (error) {
    if (!(error instanceof SyntaxError || error instanceof z.ZodError)) throw error
    debugLogger.backup('warn', `The list of media in ${backupFolder} is damaged`, error)
    return null
  }
}

export const writeMediaList = (backupFolder: string, files: readonly BackupMediaFile[]) =>
  writeFileAtomic(mediaListPath(backupFolder), `${JSON.stringify({ files })}\n`)

const versionOf = ({ path, size, modifiedAt }: BackupMediaFile) => `${modifiedAt}:${size}:${path}`

/** The stored names by file, size and time: a file that hasn't changed since needs no second look. */
export const storedNames = (files: readonly BackupMediaFile[]) =>
  new Map(files.flatMap(file => (file.stored ? [[versionOf(file), file.stored]] : [])))

export const withStoredNames = (
  files: readonly BackupMediaFile[],
  known: ReadonlyMap<string, string>,
): BackupMediaFile[] =>
  files.map(file => ({ ...file, stored: file.stored ?? known.get(versionOf(file)) }))

/** The media of the workspace now. Nothing is read but names, sizes and times. */
export async function listMedia(dataFolder: string): Promise<BackupMediaFile[]> {
  const files: BackupMediaFile[] = []
  for await (const { path, bytes, modifiedAt } of walkFileSizes(dataFolder, isListedMediaPath)) {
    files.push({ path, size: bytes, modifiedAt })
  }
  return files
}
