import { randomBytes, randomUUID, timingSafeEqual } from 'node:crypto'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join, normalize, sep } from 'node:path'
import { MESSAGES_PATH } from '../bridge/connection'
import type { FileResolver } from '../types'
import { respondWithFile } from './file-response'

const HOST = 'app.larkspine.localhost'
export const ORIGIN = `http://${HOST}`
const COOKIE = 'larkspine'

/**
 * Pages have no network, open no windows and lead nowhere else. They may embed what they made
 * themselves, such as a document to be printed.
 */
const DOCUMENT_HEADERS = {
  'content-security-policy': [
    "default-src 'self' data: blob: uploaded-image: larkspine-audio:",
    "script-src 'self' blob: 'wasm-unsafe-eval'",
    "style-src 'self' blob: data: 'unsafe-inline'",
    "object-src 'none'",
    "base-uri 'self'",
    "form-action 'none'",
    'sandbox allow-same-origin allow-scripts allow-forms allow-modals allow-downloads',
  ].join('; '),
  'x-content-type-options': 'nosniff',
  'cache-control': 'no-cache',
}

type Answer = {
  readonly type: string
  readonly parts: readonly (string | Uint8Array)[]
}

export const ANSWERS_PATH = '/-/answer'
export const FILE_PATH = '/-/file'
export const START_PATH = '/-/start/'

/** Files of the writer: shown, never run, and read anew when they have changed. */
const FILE_HEADERS = {
  'content-security-policy': "default-src 'none'; style-src 'unsafe-inline'; sandbox",
  'x-content-type-options': 'nosniff',
  'cache-control': 'no-cache',
}

/**
 * Serves the pages on this computer alone, and is the browser's proxy: whatever the browser wants
 * from outside arrives here as well, and is refused.
 */
export class LoopbackServer {
  readonly #pagesFolder: string
  readonly #secret = randomBytes(32).toString('base64url')
  readonly #answers = new Map<string, Answer>()
  readonly #messages = new Map<string, Uint8Array>()
  readonly #starts = new Map<string, Promise<string>>()
  readonly #resolvers = new Map<string, FileResolver>()
  readonly #server = createServer((request, response) => {
    this.#answer(request, response).catch(() => {
      if (response.headersSent) response.destroy()
      else response.writeHead(404).end()
    })
  })

  constructor(pagesFolder: string) {
    this.#pagesFolder = pagesFolder
    this.#server.on('connect', (_, socket) => {
      // Node takes its own error listener off a socket that it hands over
      socket.on('error', () => socket.destroy())
      socket.end('HTTP/1.1 403 Forbidden\r\n\r\n')
      socket.resume()
    })
  }

  async listen(): Promise<void> {
    await new Promise<void>(resolve => this.#server.listen(0, '127.0.0.1', resolve))
    this.#server.unref()
  }

  get port(): number {
    return (this.#server.address() as AddressInfo).port
  }

  /** With this cookie a request is the browser's own; nobody else is answered. */
  get cookie() {
    return {
      name: COOKIE,
      value: this.#secret,
      url: ORIGIN,
      httpOnly: true,
      sameSite: 'Strict',
    }
  }

  get schemes(): readonly string[] {
    return [...this.#resolvers.keys()]
  }

  serveFiles(scheme: string, resolve: FileResolver): void {
    this.#resolvers.set(scheme, resolve)
  }

  /** The address below the page's own under which a scheme's file is served. */
  addressOfFile(url: string): string {
    return `${ORIGIN}${FILE_PATH}?${new URLSearchParams({ url })}`
  }

  /** An address for a new window. It leads on to a document as soon as the document is known. */
  addStart(document: Promise<string>): string {
    const path = START_PATH + randomUUID()
    this.#starts.set(path, document)
    return ORIGIN + path
  }

  /** The address of what is given to the first who asks for it, and then forgotten. */
  addAnswer(parts: Answer['parts'], type = 'application/octet-stream'): string {
    const path = `${ANSWERS_PATH}/${randomUUID()}`
    this.#answers.set(path, { parts, type })
    return ORIGIN + path
  }

  /** Returns a message that a page has left here, and forgets it. */
  takeMessage(address: string): Uint8Array {
    const found = this.#messages.get(address)
    if (!found) throw new Error('No message waits at this address')
    this.#messages.delete(address)
    return found
  }

  async #answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const isForUs = request.headers.host === HOST && URL.canParse(request.url ?? '', ORIGIN)
    const url = isForUs ? new URL(request.url ?? '', ORIGIN) : null
    if (url?.origin !== ORIGIN || !this.#hasSecret(request)) {
      response.writeHead(403).end()
      return
    }
    if (url.pathname === FILE_PATH) return this.#answerWithFile(url, request, response)
    if (url.pathname.startsWith(START_PATH)) return this.#answerWithStart(url.pathname, response)
    if (url.pathname === MESSAGES_PATH) return this.#keepMessage(request, response)
    if (url.pathname.startsWith(ANSWERS_PATH)) return this.#giveAnswer(url.pathname, response)
    const path = this.#pathOfPage(url.pathname)
    const isFound = path && (await respondWithFile(path, request, response, DOCUMENT_HEADERS))
    if (!isFound) response.writeHead(404).end()
  }

  #hasSecret(request: IncomingMessage): boolean {
    const expected = Buffer.from(`${COOKIE}=${this.#secret}`)
    return (request.headers.cookie ?? '').split('; ').some(cookie => {
      const given = Buffer.from(cookie)
      return given.length === expected.length && timingSafeEqual(given, expected)
    })
  }

  async #answerWithStart(path: string, response: ServerResponse): Promise<void> {
    const location = await this.#starts.get(path)
    if (location === undefined) response.writeHead(404).end()
    else response.writeHead(302, { location, 'cache-control': 'no-store' }).end()
  }

  async #keepMessage(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const address = randomUUID()
    this.#messages.set(address, await readBody(request))
    response.writeHead(200, { 'cache-control': 'no-store' }).end(address)
  }

  #giveAnswer(path: string, response: ServerResponse): void {
    const found = this.#answers.get(path)
    this.#answers.delete(path)
    const parts = found?.parts ?? []
    response.writeHead(found ? 200 : 404, {
      ...DOCUMENT_HEADERS,
      'content-type': found?.type ?? 'text/plain',
      'content-length': parts.reduce((length, part) => length + Buffer.byteLength(part), 0),
      'cache-control': 'no-store',
    })
    for (const part of parts) response.write(part)
    response.end()
  }

  async #answerWithFile(url: URL, request: IncomingMessage, response: ServerResponse) {
    const address = url.searchParams.get('url') ?? ''
    const resolve = this.#resolvers.get(address.slice(0, address.indexOf(':')))
    const path = resolve ? await resolve(address) : null
    const isFound = path && (await respondWithFile(path, request, response, FILE_HEADERS))
    if (!isFound) response.writeHead(404).end()
  }

  #pathOfPage(pathname: string): string | null {
    const path = normalize(join(this.#pagesFolder, decodeURIComponent(pathname)))
    return path.startsWith(this.#pagesFolder + sep) ? path : null
  }
}

/**
 * Written to its place piece by piece: to join a long message at its end would stop all else. Every byte is
 * overwritten, so the memory isn't cleared first: for a picture that would take as long as the way here.
 */
async function readBody(request: IncomingMessage): Promise<Uint8Array> {
  const { buffer } = Buffer.allocUnsafeSlow(Number(request.headers['content-length']))
  const body = new Uint8Array(buffer)
  let length = 0
  for await (const chunk of request) {
    body.set(chunk, length)
    length += chunk.length
  }
  return body
}
