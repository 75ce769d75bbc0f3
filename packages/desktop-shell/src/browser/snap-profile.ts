import { createHash } from 'node:crypto'
import { mkdir, symlink } from 'node:fs/promises'
import { homedir } from 'node:os'
import { dirname, join } from 'node:path'

/**
 * A browser that was installed as a snap cannot read hidden folders, and our profiles lie in one. It
 * gets a profile folder that it may write to, and the usual path is a link to that folder.
 */
export async function placeInSnap(profileFolder: string): Promise<string> {
  const name = createHash('sha256').update(profileFolder).digest('hex').slice(0, 16)
  const folder = join(homedir(), 'snap', 'chromium', 'common', `larkspine-${name}`)
  await mkdir(folder, { recursive: true })
  await mkdir(dirname(profileFolder), { recursive: true })
  await symlink(folder, profileFolder).catch(() => {})
  return folder
}
