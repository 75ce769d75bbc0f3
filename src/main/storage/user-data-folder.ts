import { homedir } from 'node:os'
import { join } from 'node:path'

const folderName = 'Larkspine'

/** Where this computer's own files lie: settings, window placement, the browser's profile, recovery. */
export function getUserDataFolder(): string {
  return process.env.LARKSPINE_USER_DATA_DIR || join(applicationDataFolder(), folderName)
}

function applicationDataFolder(): string {
  const home = homedir()
  if (process.platform === 'win32') return process.env.APPDATA || join(home, 'AppData', 'Roaming')
  if (process.platform === 'darwin') return join(home, 'Library', 'Application Support')
  return process.env.XDG_CONFIG_HOME || join(home, '.config')
}
