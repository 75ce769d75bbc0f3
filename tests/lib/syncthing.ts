/*
 * Runs two Syncthing processes that keep two temporary folders alike, so that a test can change
 * one and watch the other. Each peer gets a home, an id and a port before any configuration is
 * written, as both configurations name both peers. The peers run as soon as `shareFolders`
 * returns, and a test can stop and restart them. When the test ends, they are stopped first and
 * their files removed afterwards.
 */
import { execFileSync, spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { type AddressInfo, createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { onTestFinished } from 'vitest'

type Peer = {
  readonly home: string
  readonly folder: string
  readonly id: string
  readonly port: number
}

/** Two folders that two Syncthing peers keep alike, over the loopback address only, for one test. */
export async function shareFolders() {
  const root = mkdtempSync(join(tmpdir(), 'larkspine-syncthing-'))
  const peers = [await createPeer(root, 'one'), await createPeer(root, 'other')] as const
  for (const peer of peers) writeFileSync(join(peer.home, 'config.xml'), configure(peer, peers))
  let stops = peers.map(run)
  // `splice(0)` empties the list while handing it over, so a second call, such as the one at the
  // end of the test, finds nothing to stop.
  const disconnect = async () => void (await Promise.all(stops.splice(0).map(stop => stop())))
  onTestFinished(async () => {
    await disconnect()
    rmSync(root, { recursive: true, force: true })
  })
  return {
    folders: [peers[0].folder, peers[1].folder] as const,
    /** Nothing travels until `connect`. */
    disconnect,
    connect: () => {
      // Call this after `disconnect`: the new list takes the place of the old one, and with it go
      // the functions that stop peers still running.
      stops = peers.map(run)
    },
  }
}

async function createPeer(root: string, name: string): Promise<Peer> {
  const home = join(root, `${name}-home`)
  const folder = join(root, name)
  // Syncthing doesn't sync a folder that lacks this marker.
  mkdirSync(join(folder, '.stfolder'), { recursive: true })
  execFileSync('syncthing', ['generate', '--home', home, '--no-default-folder'], { stdio: 'pipe' })
  const id = execFileSync('syncthing', ['serve', '--home', home, '--device-id']).toString().trim()
  return { home, folder, id, port: await findFreePort() }
}

async function findFreePort(): Promise<number> {
  // Port 0 lets the system choose a free one. The server is closed again before the number is
  // returned, so that the peer can listen there.
  const server = createServer().listen(0, '127.0.0.1')
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  await once(server.close(), 'close')
  return port
}

/** Returns a function that stops the peer. */
function run({ home }: Peer) {
  // STMONITORED keeps it from starting a second process that would outlive the kill.
  const child = spawn('syncthing', ['serve', '--home', home, '--no-browser', '--no-restart'], {
    stdio: 'ignore',
    env: { ...process.env, STMONITORED: '1' },
  })
  // Listened for from the start, so that stopping a peer that has already ended still resolves.
  const ended = once(child, 'close')
  const kill = () => child.kill('SIGKILL')
  // Covers a test process that exits before the peer was stopped.
  process.once('exit', kill)
  return () => {
    process.off('exit', kill)
    kill()
    return ended
  }
}

/**
 * Discovery, relays and NAT traversal are off, so the peers meet through the fixed loopback
 * addresses alone. The short rescan and watcher delays let a change travel within seconds.
 */
const configure = ({ folder, port }: Peer, peers: readonly Peer[]) => `
<configuration version="36">
  <folder id="shared" path="${folder}" type="sendreceive" rescanIntervalS="2"
      fsWatcherEnabled="true" fsWatcherDelayS="1">
    ${peers.map(({ id }) => `<device id="${id}"/>`).join('')}
  </folder>
  ${peers.map(peer => `<device id="${peer.id}"><address>tcp://127.0.0.1:${peer.port}</address></device>`).join('')}
  <gui enabled="false"/>
  <options>
    <listenAddress>tcp://127.0.0.1:${port}</listenAddress>
    <globalAnnounceEnabled>false</globalAnnounceEnabled>
    <localAnnounceEnabled>false</localAnnounceEnabled>
    <relaysEnabled>false</relaysEnabled>
    <natEnabled>false</natEnabled>
    <stunKeepaliveStartS>0</stunKeepaliveStartS>
    <urAccepted>-1</urAccepted>
    <crashReportingEnabled>false</crashReportingEnabled>
    <autoUpgradeIntervalH>0</autoUpgradeIntervalH>
    <reconnectionIntervalS>5</reconnectionIntervalS>
  </options>
</configuration>`
