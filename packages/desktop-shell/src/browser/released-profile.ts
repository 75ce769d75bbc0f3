import { readlinkSync, rmSync } from 'node:fs'
import { connect } from 'node:net'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'

const LONGEST_WAIT_MS = 60_000

const LEFTOVERS = [
  'SingletonLock',
  'SingletonSocket',
  'SingletonCookie',
  // A half-written script of the window helper would never run. It is installed anew, and pages have no such scripts.
  join('Default', 'Service Worker'),
]

/**
 * The browser of a process that was killed ends by itself, a moment later. Until then a new one on the
 * same profile would hand its windows over to it and be gone with it. What a computer that lost its
 * power left behind is cleared away, or the browser would ask whether the profile is in use elsewhere.
 *
 * Nothing here waits for its turn while the profile is free: the browser starts before the program that
 * calls it loads the rest of itself.
 */
export async function profileIsFree(profileFolder: string): Promise<void> {
  const deadline = Date.now() + LONGEST_WAIT_MS
  while (await isInUse(profileFolder)) {
    if (Date.now() > deadline) throw new Error(`A browser still uses the folder ${profileFolder}`)
    await sleep(50)
  }
  for (const name of LEFTOVERS) {
    rmSync(join(profileFolder, name), { recursive: true, force: true })
  }
}

/** A browser listens on the socket that its profile links to, for as long as it lives. */
async function isInUse(profileFolder: string): Promise<boolean> {
  const address = readSocketAddress(profileFolder)
  if (address === null) return false
  return new Promise(resolve => {
    const socket = connect(address)
    socket.once('error', () => resolve(false))
    socket.once('connect', () => {
      socket.destroy()
      resolve(true)
    })
  })
}

function readSocketAddress(profileFolder: string): string | null {
  try {
    return readlinkSync(join(profileFolder, 'SingletonSocket'))
  } catch {
    return null
  }
}
