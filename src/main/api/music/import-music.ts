/*
 * Copies chosen audio files into `music/local` and adds a track row for each song not yet known. A
 * file is named by the hash of its content, so the same audio under another name meets the file
 * and row that exist. Each source is first copied to a temporary name, then hashed, flushed and
 * renamed, and its row comes last. The whole list runs as one turn of the music queue.
 */
import { randomUUID } from 'node:crypto'
import { existsSync } from 'node:fs'
import { copyFile, readdir, rename, stat } from 'node:fs/promises'
import { basename, extname, isAbsolute, join, parse } from 'node:path'
import type { Shell } from '@desktop-shell'
import { chooseFiles } from '@main/api/file-dialogs/choose-files'
import { inTransaction } from '@main/db/database'
import { dialogTexts } from '@main/language-packs/interface-texts'
import { isNotFoundError } from '@main/storage/folder-access'
import { hashFile } from '@main/storage/media-files'
import { flushFile, removePath } from '@main/storage/paths'
import { musicTracksTable } from '@shared/db/schemas/music'
import { AUDIO_EXTENSIONS, type MusicImportResult } from '@shared/music/music-records'
import { createMusicFolder, musicFolder, withMusicMutation } from './music-folder'

const isAudio = (path: string) =>
  AUDIO_EXTENSIONS.some(extension => extname(path).toLowerCase() === `.${extension}`)

export async function importMusic(shell: Shell, mode: 'files' | 'folder') {
  const chosen = await chooseFiles(shell, shell.focusedWindow, 'LARKSPINE_E2E_MUSIC_DIALOG_PATHS', {
    title: dialogTexts().addMusic,
    selects: mode,
    filters:
      mode === 'files'
        ? [{ name: dialogTexts().fileKinds.audio, extensions: AUDIO_EXTENSIONS }]
        : undefined,
  })
  // An empty choice ends here. In folder mode only the first path counts.
  const [folder] = chosen
  if (!folder) return { added: 0, skipped: 0 }
  return insertFiles(mode === 'folder' ? await collectAudioFiles(folder) : chosen.filter(isAudio))
}

/** Links are left out, so a folder that contains itself ends. */
export async function collectAudioFiles(folder: string): Promise<string[]> {
  // A folder that vanished during the walk gives no entries; other errors, such as a denied
  // permission, end the import.
  const entries = await readdir(folder, { withFileTypes: true }).catch(unlessMissing)
  const files: string[] = []
  for (const entry of entries ?? []) {
    const path = join(folder, entry.name)
    if (entry.isDirectory()) files.push(...(await collectAudioFiles(path)))
    else if (entry.isFile() && isAudio(path)) files.push(path)
  }
  return files
}

export const insertFiles = (paths: readonly string[]): Promise<MusicImportResult> =>
  withMusicMutation(async () => {
    await createMusicFolder(musicFolder('local'))
    let added = 0
    // One after the other, so that a duplicate later in the list already finds the first one's
    // file and row.
    for (const path of paths) added += await insertFile(path)
    return { added, skipped: paths.length - added }
  })

/** Returns the number of new rows. The copy is what gets hashed: the source may change meanwhile. */
async function insertFile(source: string): Promise<number> {
  if (!isAbsolute(source) || !isAudio(source)) return 0
  if (!(await stat(source).catch(unlessMissing))?.isFile()) return 0
  // The temporary copy lies in the target folder, so the rename stays within one file system.
  // `reconcileFolder` knows the `.import-` prefix and clears such files after a crash.
  const copy = join(musicFolder('local'), `.import-${randomUUID()}`)
  try {
    // `copyFile` resolves to undefined, so null can only mean that something was missing.
    if ((await copyFile(source, copy).catch(unlessMissing)) === null) return 0
    return await storeCopy(copy, source)
  } finally {
    // Drops the copy of a song that was stored before, or one whose import failed. After a
    // successful rename nothing has this name any more.
    await removePath(copy)
  }
}

async function storeCopy(copy: string, source: string): Promise<number> {
  const hash = await hashFile(copy)
  // The ending is part of the name: equal bytes as `.mp3` and as another audio type are stored
  // twice.
  const name = hash + extname(source).toLowerCase()
  const target = join(musicFolder('local'), name)
  const isNew = !existsSync(target)
  if (isNew) {
    await flushFile(copy) // after a power cut, half a song would stand in the way of its next import
    await rename(copy, target)
  } else if ((await hashFile(target)) !== hash) {
    throw new Error('Stored music file is damaged.')
  }
  const row = { path: `music/local/${name}`, filename: basename(source), title: parse(source).name }
  try {
    // `changes` is 1 for a new row and 0 when the conflict left the old one, so a known song
    // counts as skipped.
    return inTransaction(
      transaction =>
        transaction.insert(musicTracksTable).values(row).onConflictDoNothing().run().changes,
    )
  } catch (error) {
    // Only a file that this call put there may go; an older one can belong to an existing row.
    if (isNew) await removePath(target)
    throw error
  }
}

function unlessMissing(error: unknown): null {
  if (isNotFoundError(error)) return null
  throw error
}
