import { createHash } from 'node:crypto'
import { mkdir, symlink } from 'node:fs/promises'
import { homedir } from 'node:os'
import { dirname, join } from 'node:path'

/**
 * A browser that came as a snap sees no hidden folder, and hidden is where profiles of ours lie. It
 * gets one where it may write, and the usual place leads there.
 */
export async function placeInSnap(profileFolder: string): Promise<string> {
  const name = createHash('sha256').update(profileFolder).digest('hex').slice(0, 16)
  const folder = join(homedir(), 'snap', 'chromium', 'common', `larkspine-${name}`)
  await mkdir(folder, { recursive: true })
  await mkdir(dirname(profileFolder), { recursive: true })
  await symlink(folder, profileFolder).catch(() => {})
  return folder
}
