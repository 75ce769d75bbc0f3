import { homedir } from 'node:os'
import { join } from 'node:path'

/** Where a program of this name keeps what belongs to the current user. */
export function userDataFolder(name: string): string {
  const home = homedir()
  if (process.platform === 'win32') {
    return join(process.env.APPDATA ?? join(home, 'AppData', 'Roaming'), name)
  }
  if (process.platform === 'darwin') return join(home, 'Library', 'Application Support', name)
  return join(process.env.XDG_CONFIG_HOME || join(home, '.config'), name)
}
