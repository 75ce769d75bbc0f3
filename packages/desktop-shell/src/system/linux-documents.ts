import { readFileSync } from 'node:fs'
import { homedir } from 'node:os'
import { join } from 'node:path'

/** Desktops name the folder in the user's language, and keep that name in a settings file. */
export function linuxDocumentsFolder(): string {
  const settings = join(process.env.XDG_CONFIG_HOME || join(homedir(), '.config'), 'user-dirs.dirs')
  try {
    const named = /^XDG_DOCUMENTS_DIR="(.+)"$/m.exec(readFileSync(settings, 'utf8'))?.[1]
    if (named) return named.replace(/^\$HOME/, () => homedir())
  } catch {
    // a desktop without this file uses the English name
  }
  return join(homedir(), 'Documents')
}
