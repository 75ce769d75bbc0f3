/*
 * Plays Discord's side of the local socket for tests: it splits the incoming bytes into messages,
 * notes the activities among them and answers each message so that the client can go on.
 */
import { once } from 'node:events'
import { createServer } from 'node:net'
import { join } from 'node:path'

type Activity = { readonly details: string; readonly state?: string }

/** Listens where Discord would below `runtimeFolder`. `activities` holds each one sent; null cleared it. */
export async function startDiscordStandIn(runtimeFolder: string) {
  const activities: (Activity | null)[] = []
  const server = createServer(socket => {
    let received = Buffer.alloc(0)
    // Without a listener, a connection error would be thrown as an uncaught exception.
    socket.on('error', () => {})
    socket.on('data', (bytes: Buffer) => {
      received = Buffer.concat([received, bytes])
      // A frame is an eight-byte header, whose second half holds the payload length, and then
      // JSON. With a payload of 20 bytes it waits until 28 have arrived; one chunk may also hold
      // several frames.
      while (received.length >= 8 && received.length >= 8 + received.readInt32LE(4)) {
        const end = 8 + received.readInt32LE(4)
        const { args, nonce } = JSON.parse(received.subarray(8, end).toString())
        received = received.subarray(end)
        // A message without args is taken as the login and answered with READY; others get their
        // nonce back.
        if (args) activities.push(args.activity ?? null)
        socket.write(frame(args ? { nonce } : { evt: 'READY' }))
      }
    })
  }).listen(join(runtimeFolder, 'discord-ipc-2'))
  await once(server, 'listening')
  return { activities, close: () => void server.close() }
}

function frame(message: object): Buffer {
  // The header needs the length in bytes, which differs from the string's length for non-ASCII
  // text.
  const payload = Buffer.from(JSON.stringify(message))
  return Buffer.concat([Buffer.from(new Int32Array([1, payload.length]).buffer), payload])
}
