import { createHash, randomUUID } from 'node:crypto'
import { linkSync, renameSync, rmSync, statSync } from 'node:fs'
import { connect, createServer, type Server } from 'node:net'
import { setTimeout as sleep } from 'node:timers/promises'
import { system } from './system/system'

export type InstanceLock = { release(): void }

/**
 * One process per data folder. The first listens on an address made from the folder's path; a later one
 * finds it taken, which also tells the first that it was called, and gets null.
 */
export async function takeInstanceLock(
  userDataFolder: string,
  onSecondInstance: () => void,
): Promise<InstanceLock | null> {
  const address = addressFor(userDataFolder)
  const server = createServer(socket => {
    socket.on('error', () => {})
    socket.end()
    onSecondInstance()
  })
  for (let attempt = 1; !(await listen(server, address)); attempt += 1) {
    const file = identityOf(address)
    if (await isAnswered(address)) return null
    // another start may have made the file and not listen yet
    await sleep(SETTLING_MS)
    if (attempt === MAX_ATTEMPTS || (await isAnswered(address))) return null
    if (file) removeLeftover(address, file)
  }
  server.unref()
  return { release: () => server.close() }
}

const SETTLING_MS = 50
const MAX_ATTEMPTS = 5

/** None on Windows, where an address ends with its process, and for a file that has gone meanwhile. */
function identityOf(path: string): string | null {
  try {
    const { dev, ino, birthtimeNs } = statSync(path, { bigint: true })
    return `${dev}:${ino}:${birthtimeNs}`
  } catch {
    return null
  }
}

/**
 * Removes the file of a process that has ended. Several starts may do so at once, and the first of them
 * may listen there already: its file goes back.
 */
function removeLeftover(address: string, leftover: string): void {
  const aside = `${address}.${randomUUID()}`
  try {
    renameSync(address, aside)
    if (identityOf(aside) !== leftover) linkSync(aside, address)
    rmSync(aside, { force: true })
  } catch {
    // another start was faster
  }
}

function addressFor(folder: string): string {
  const digest = createHash('sha256').update(folder).digest('hex').slice(0, 24)
  return system.lockAddress(`larkspine-${digest}`, folder)
}

function listen(server: Server, address: string): Promise<boolean> {
  return new Promise((resolve, reject) => {
    const onError = (error: NodeJS.ErrnoException) =>
      error.code === 'EADDRINUSE' ? resolve(false) : reject(error)
    server.once('error', onError)
    server.listen(address, () => {
      server.off('error', onError)
      resolve(true)
    })
  })
}

function isAnswered(address: string): Promise<boolean> {
  return new Promise(resolve => {
    const socket = connect(address)
    socket.once('connect', () => {
      socket.end()
      resolve(true)
    })
    socket.once('error', () => resolve(false))
  })
}
