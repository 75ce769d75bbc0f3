import {
  CONNECTION,
  type FromPage,
  MESSAGES_PATH,
  PATH_OF_FILE,
  type PageEnd,
  type Preparation,
  type ToPage,
  WATCHED_MESSAGES_PATH,
} from '../bridge/connection'
import {
  Attachments,
  decodeMessage,
  decodeValue,
  encodeValue,
  messageParts,
} from '../bridge/value-codec'
import type { Unsubscribe } from '../types'
import { behaveLikeAWindow } from './window-manners'

type EventListener = (...args: unknown[]) => void
type Waiting = {
  readonly resolve: (value: unknown) => void
  readonly reject: (reason: Error) => void
}

/**
 * The browser's own function takes longer texts many times slower than the loopback server, and keeps
 * the page from drawing meanwhile. Most texts of documents are shorter, and are sent at once.
 */
const LONGEST_PIPED_REQUEST = 300_000

/** The main process, as the script that builds `window.api` sees it. */
export type MainProcess = {
  /** "darwin", "win32" or "linux". */
  readonly platform: string
  /** Of the computer, such as "GB". */
  readonly region?: string
  /** The channels that were served when this window was opened. */
  readonly channels: readonly string[]
  request(channel: string, args: readonly unknown[]): Promise<unknown>
  /** A one-way message. */
  tell(channel: string, ...args: readonly unknown[]): void
  on(channel: string, listener: EventListener): Unsubscribe
  /** Where a file that was dropped or picked lies on the computer. */
  pathOfFile(file: File): Promise<string>
}

/** To be called once, before any script of the page runs. */
export function connectToMainProcess(): MainProcess {
  const { send, platform, region, channels } = Reflect.get(globalThis, CONNECTION) as Preparation
  const post = (message: FromPage) => send(encodeValue(message))
  const waiting = new Map<number, Waiting>()
  const listeners = new Map<string, Set<{ readonly listener: EventListener }>>()
  const files = new Map<number, File>()
  let lastId = 0
  // An upload would end with the page.
  let isLeaving = false
  addEventListener('pagehide', () => {
    isLeaving = true
  })

  const manners = behaveLikeAWindow(notice => post(['notice', notice]))

  const settle = (id: number, finish: (request: Waiting) => void) => {
    const request = waiting.get(id)
    waiting.delete(id)
    if (request) finish(request)
  }

  const receive = (message: ToPage) => {
    switch (message[0]) {
      case 'result':
        return settle(message[1], request => request.resolve(message[2]))
      case 'resultAt':
        fetchMessage(message[2]).then(receive, error =>
          settle(message[1], request => request.reject(error)),
        )
        return
      case 'failure':
        return settle(message[1], request => request.reject(new Error(message[2])))
      case 'event':
        for (const { listener } of [...(listeners.get(message[1]) ?? [])]) listener(...message[2])
        return
      case 'mayUnload':
        return manners.allowUnload(message[1])
    }
  }

  const request = (channel: string, args: readonly unknown[]) =>
    new Promise<unknown>((resolve, reject) => {
      lastId += 1
      const attachments = new Attachments()
      const text = encodeValue(['request', lastId, channel, args] satisfies FromPage, attachments)
      const isPiped = attachments.size === 0 && (text.length <= LONGEST_PIPED_REQUEST || isLeaving)
      if (isPiped) send(text)
      else
        leaveMessage(messageParts(text, attachments))
          .then(address => post(['requestAt', address]))
          .catch(reject)
      waiting.set(lastId, { resolve, reject })
    })

  Object.defineProperty(globalThis, CONNECTION, {
    configurable: false,
    enumerable: false,
    writable: false,
    value: {
      receive: texts => {
        for (const text of texts) receive(decodeValue(text) as ToPage)
      },
      fileOf: id => files.get(id),
    } satisfies PageEnd,
  })

  return {
    platform,
    region,
    channels,
    request,
    tell: (channel, ...args) => post(['tell', channel, args]),
    on: (channel, listener) => {
      const entry = { listener }
      const known = listeners.get(channel) ?? new Set()
      listeners.set(channel, known.add(entry))
      return () => known.delete(entry)
    },
    pathOfFile: async file => {
      lastId += 1
      const id = lastId
      files.set(id, file)
      try {
        return (await request(PATH_OF_FILE, [id])) as string
      } finally {
        files.delete(id)
      }
    },
  }
}

/** Resolves with the address where the main process can take the message. */
async function leaveMessage(parts: BlobPart[]): Promise<string> {
  const body = new Blob(parts)
  const upload = (path: string) => fetch(path, { method: 'POST', body })
  const response = await upload(MESSAGES_PATH).catch(() => upload(WATCHED_MESSAGES_PATH))
  if (!response.ok) throw new Error('The request did not reach the main process')
  return response.text()
}

async function fetchMessage(address: string): Promise<ToPage> {
  const response = await fetch(address)
  if (!response.ok) throw new Error('The answer of the main process has gone')
  return decodeMessage(await readBytes(response)) as ToPage
}

/**
 * A picture is written to its place piece by piece. `arrayBuffer` gathers the pieces first and copies them all,
 * which takes twice as long.
 */
async function readBytes({ body, headers }: Response): Promise<Uint8Array> {
  const reader = body!.getReader({ mode: 'byob' })
  let bytes = new Uint8Array(Number(headers.get('content-length')))
  for (let length = 0; length < bytes.length; ) {
    const { value, done } = await reader.read(bytes.subarray(length))
    if (done) throw new Error('The answer of the main process broke off')
    length += value.length
    bytes = new Uint8Array(value.buffer)
  }
  return bytes
}
