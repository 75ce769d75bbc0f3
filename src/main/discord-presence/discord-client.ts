/*
 * Shows an activity in Discord over its local socket. `login` has to come first: it connects and
 * waits for the answer to the handshake. Each request leaves a callback in `waiting` under a key;
 * `read` cuts the incoming bytes into frames, and `deliver` finds the callback by the key in the
 * answer. An answer, a timeout or the closing of the socket settles the request.
 */
import { randomUUID } from 'node:crypto'
import { connect, type Socket } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { parseJson } from '@shared/utils/parse-json'
import { z } from 'zod'

const Opcode = { handshake: 0, frame: 1, close: 2, ping: 3, pong: 4 } as const
/** Opcode and payload length, each a little-endian int32. The payload is JSON. */
const HEADER_BYTES = 8
const MAX_PAYLOAD_BYTES = 1 << 20
const ANSWER_TIMEOUT_MS = 10_000
/**
 * Also the key under which the handshake waits, as it carries no nonce.
 */
const READY = 'READY'

/**
 * Unexpected `data` becomes null instead of spoiling the whole answer, whose nonce is still needed
 * to settle the request.
 */
const answerSchema = z.object({
  evt: z.string().nullish(),
  nonce: z.string().nullish(),
  data: z.object({ message: z.string().optional() }).nullish().catch(null),
})

/** Speaks to the Discord application on this computer through its local socket. */
export class DiscordClient {
  private socket: Socket | null = null
  private received = Buffer.alloc(0)
  private readonly waiting = new Map<string, (error?: Error) => void>()

  constructor(private readonly onDisconnected: () => void) {}

  async login(clientId: string): Promise<void> {
    const socket = await connectToDiscord()
    this.socket = socket
    socket.on('data', (bytes: Buffer) => this.read(bytes))
    // Also runs after `destroy()`, so `onDisconnected` is called for a deliberate end too.
    socket.on('close', () => {
      for (const settle of this.waiting.values()) settle(new Error('Discord closed the connection'))
      this.onDisconnected()
    })
    await this.ask(READY, Opcode.handshake, { v: 1, client_id: clientId })
  }

  /** `null` clears the activity. */
  setActivity(activity: object | null): Promise<void> {
    const nonce = randomUUID()
    // `JSON.stringify` leaves out undefined, so clearing sends the process id alone.
    const args = { pid: process.pid, activity: activity ?? undefined }
    return this.ask(nonce, Opcode.frame, { cmd: 'SET_ACTIVITY', args, nonce })
  }

  destroy(): void {
    this.socket?.destroy()
  }

  private ask(key: string, opcode: number, message: object): Promise<void> {
    return new Promise((resolve, reject) => {
      const settle = (error?: Error) => {
        clearTimeout(timer)
        this.waiting.delete(key)
        if (error) reject(error)
        else resolve()
      }
      // The error is passed on to `settle` as its argument. An answer that comes later finds no
      // entry and is dropped.
      const timer = setTimeout(settle, ANSWER_TIMEOUT_MS, new Error('Discord does not answer'))
      this.waiting.set(key, settle)
      this.write(opcode, Buffer.from(JSON.stringify(message)))
    })
  }

  private write(opcode: number, payload: Buffer): void {
    const header = Buffer.alloc(HEADER_BYTES)
    header.writeInt32LE(opcode, 0)
    // The length in bytes, which exceeds the number of characters once the text isn't plain ASCII.
    header.writeInt32LE(payload.length, 4)
    this.socket?.write(Buffer.concat([header, payload]))
  }

  private read(bytes: Buffer): void {
    this.received = Buffer.concat([this.received, bytes])
    // A chunk may hold several frames or a part of one. What is incomplete stays in `received`
    // until more arrives.
    while (this.received.length >= HEADER_BYTES) {
      const opcode = this.received.readInt32LE(0)
      // A payload of 20 bytes ends at 28. Read as unsigned, a negative length becomes a huge one
      // and fails the limit below.
      const end = HEADER_BYTES + this.received.readUInt32LE(4)
      // The limit counts the header too, and keeps a wrong length from making `received` grow
      // without end.
      if (opcode === Opcode.close || end > MAX_PAYLOAD_BYTES) {
        this.destroy()
        return
      }
      if (this.received.length < end) return
      const payload = this.received.subarray(HEADER_BYTES, end)
      this.received = this.received.subarray(end)
      if (opcode === Opcode.ping) this.write(Opcode.pong, payload)
      else this.deliver(payload)
    }
  }

  private deliver(payload: Buffer): void {
    const answer = answerSchema.safeParse(parseJson(payload.toString('utf8'))).data
    if (!answer) return
    const settle = this.waiting.get(answer.evt === READY ? READY : (answer.nonce ?? ''))
    settle?.(answer.evt === 'ERROR' ? new Error(answer.data?.message) : undefined)
  }
}

async function connectToDiscord(): Promise<Socket> {
  // One after another: the first socket that accepts is used, and a refused path leads to the
  // next.
  for (const path of socketPaths()) {
    const socket = await new Promise<Socket | null>(resolve => {
      // The error listener stays on the connected socket, where a later error would otherwise be
      // thrown as uncaught; resolving again then does nothing.
      const attempt = connect(path, () => resolve(attempt)).on('error', () => resolve(null))
    })
    if (socket) return socket
  }
  throw new Error('Discord is not running')
}

/** Each running Discord takes the first free number. Flatpak and Snap builds listen in subfolders. */
function socketPaths(): string[] {
  const names = Array.from({ length: 10 }, (_, index) => `discord-ipc-${index}`)
  if (process.platform === 'win32') return names.map(name => `\\\\?\\pipe\\${name}`)
  const root = process.env.XDG_RUNTIME_DIR || tmpdir()
  // Ten names in three folders make 30 paths, the plain folder first.
  return ['', 'app/com.discordapp.Discord', 'snap.discord'].flatMap(folder =>
    names.map(name => join(root, folder, name)),
  )
}
