import { createHash } from 'node:crypto'
import { rm } from 'node:fs/promises'
import { connect, createServer, type Server } from 'node:net'
import { system } from './system/system'

export type InstanceLock = { release(): void }

/**
 * One process a data folder. The first listens on an address made from the folder's path; a later one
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
  if (!(await listen(server, address))) {
    if (await isAnswered(address)) return null
    // only a file can outlive the process that listened there
    await rm(address, { force: true }).catch(() => {})
    if (!(await listen(server, address))) return null
  }
  server.unref()
  return { release: () => server.close() }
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
