import { mkdir, rename, rm, writeFile } from 'node:fs/promises'
import { homedir } from 'node:os'
import { basename, join } from 'node:path'

/**
 * Puts a file or folder into the user's trash as all desktops know it: the thing itself in one folder,
 * and where it came from in another.
 */
export async function moveToHomeTrash(path: string): Promise<void> {
  const trash = join(process.env.XDG_DATA_HOME || join(homedir(), '.local', 'share'), 'Trash')
  for (const folder of ['files', 'info']) {
    await mkdir(join(trash, folder), { recursive: true, mode: 0o700 })
  }
  const { name, note } = await reserveName(trash, path)
  try {
    await rename(path, join(trash, 'files', name))
  } catch (error) {
    await rm(note)
    throw error
  }
}

/** The note is made first, and only where none is: that is what keeps two programs apart. */
async function reserveName(trash: string, path: string) {
  const origin = path.split('/').map(encodeURIComponent).join('/')
  const date = new Date(Date.now() - new Date().getTimezoneOffset() * 60_000)
  const text = `[Trash Info]\nPath=${origin}\nDeletionDate=${date.toISOString().slice(0, 19)}\n`
  for (let number = 1; ; number += 1) {
    const name = number === 1 ? basename(path) : `${basename(path)} ${number}`
    const note = join(trash, 'info', `${name}.trashinfo`)
    try {
      await writeFile(note, text, { flag: 'wx' })
      return { name, note }
    } catch (error) {
      const isTaken = error instanceof Error && 'code' in error && error.code === 'EEXIST'
      if (!isTaken) throw error
    }
  }
}
