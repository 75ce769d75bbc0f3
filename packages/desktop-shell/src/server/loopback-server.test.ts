/*
 * Sends raw HTTP requests to a running `LoopbackServer` that has one page and one ten-byte song in
 * a temporary folder. `ask` adds the right host and cookie, and a test overrides them to see a
 * request refused. The tunnel tests write to a bare socket instead. All tests share the one
 * server, so each also depends on it having survived those before.
 */
import { once } from 'node:events'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { type IncomingHttpHeaders, request } from 'node:http'
import { connect } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { text } from 'node:stream/consumers'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { MESSAGES_PATH } from '../bridge/connection'
import { LoopbackServer, ORIGIN } from './loopback-server'

const folder = mkdtempSync(join(tmpdir(), 'larkspine-server-'))
const server = new LoopbackServer(folder)
const host = new URL(ORIGIN).host

beforeAll(async () => {
  writeFileSync(join(folder, 'index.html'), 'the page')
  writeFileSync(join(folder, 'song.mp3'), '0123456789')
  // Null for any other address is how the program refuses a file.
  server.serveFiles('song', url => (url === 'song://mine' ? join(folder, 'song.mp3') : null))
  // The port is known only from here on; `ask` reads it for each request.
  await server.listen()
})
// The server needs no closing: `listen` unrefs it, so it doesn't keep the process alive.
afterAll(() => rmSync(folder, { recursive: true }))

type Answer = {
  readonly status?: number
  readonly body: string
  readonly headers: IncomingHttpHeaders
}

/** A request as the browser sends it, unless the test says otherwise. */
function ask(
  path: string,
  headers: Readonly<Record<string, string>> = {},
  message?: string,
): Promise<Answer> {
  const { name, value } = server.cookie
  const options = {
    port: server.port,
    path,
    method: message ? 'POST' : 'GET',
    headers: { host, cookie: `${name}=${value}`, ...headers },
  }
  return new Promise((resolve, reject) => {
    // Given the whole message in `end`, Node sets the content-length itself, and the server sizes
    // its buffer by that header.
    request(options, async response => {
      const body = await text(response)
      resolve({ status: response.statusCode, body, headers: response.headers })
    })
      .on('error', reject)
      .end(message)
  })
}

describe('the loopback server', () => {
  it('serves the pages to the browser, and nothing beside them', async () => {
    expect(await ask('/index.html')).toMatchObject({ status: 200, body: 'the page' })
    // A browser sends the full address in the request line when it talks to a proxy.
    expect(await ask(`${ORIGIN}/index.html`)).toMatchObject({ status: 200 })
    // The encoded slashes keep the URL parser from resolving the dots. They become a path only
    // when the server decodes them, and that path lies outside the pages folder.
    expect(await ask('/..%2f..%2f..%2fetc%2fpasswd')).toMatchObject({ status: 404, body: '' })
  })

  // Each row changes one thing about a good request, or asks for another host altogether. The
  // short secret also passes through the length check, without which `timingSafeEqual` would
  // throw.
  it.each([
    ['without the secret', '/index.html', { cookie: '' }],
    ['with another secret', '/index.html', { cookie: 'larkspine=AAAA' }],
    ['under another name', '/index.html', { host: 'localhost' }],
    ['for the world outside', 'http://example.com/', { host: 'example.com' }],
    ['for a file without the secret', '/-/file?url=song%3A%2F%2Fmine', { cookie: '' }],
  ])('refuses a request %s', async (_, path, headers) => {
    expect(await ask(path, headers)).toMatchObject({ status: 403, body: '' })
  })

  it('opens no tunnel', async () => {
    // Node hands CONNECT to a separate event and not to the request handler, so the refusal there
    // needs its own test.
    const socket = connect(server.port)
    socket.write('CONNECT example.com:443 HTTP/1.1\r\nHost: example.com:443\r\n\r\n')
    expect(await text(socket)).toMatch(/^HTTP\/1.1 403 /)
  })

  it('outlives a tunnel request that is reset', async () => {
    const socket = connect(server.port)
    socket.write('CONNECT example.com:443 HTTP/1.1\r\nHost: example.com:443\r\n\r\n')
    // Waits for the refusal, so that the reset hits a socket the server has already taken over. An
    // error there without a listener would end this process, server and tests alike.
    await once(socket, 'data')
    socket.resetAndDestroy()
    expect(await ask('/index.html')).toMatchObject({ status: 200 })
  })

  // The end of a range is included and cut to the last byte: `bytes=8-99` gives bytes 8 and 9. A
  // start of 10 lies just past the end, hence 416, while an unknown unit is ignored.
  it.each([
    [undefined, 200, '0123456789', undefined],
    ['bytes=2-4', 206, '234', 'bytes 2-4/10'],
    ['bytes=7-', 206, '789', 'bytes 7-9/10'],
    ['bytes=-2', 206, '89', 'bytes 8-9/10'],
    ['bytes=8-99', 206, '89', 'bytes 8-9/10'],
    ['bytes=10-', 416, '', 'bytes */10'],
    ['lines=1-2', 200, '0123456789', undefined],
  ])('answers the range %s of a file', async (range, status, body, contentRange) => {
    const answer = await ask('/-/file?url=song%3A%2F%2Fmine', range ? { range } : {})
    expect(answer).toMatchObject({ status, body })
    expect(answer.headers['content-range']).toBe(contentRange)
  })

  it('serves no file that the program refuses', async () => {
    // Here the scheme is known but its resolver returns null; in the next line no resolver is
    // registered for the scheme at all.
    expect(await ask('/-/file?url=song%3A%2F%2Fother')).toMatchObject({ status: 404 })
    expect(await ask('/-/file?url=file%3A%2F%2F%2Fetc%2Fpasswd')).toMatchObject({ status: 404 })
  })

  it('gives an answer or a message away once', async () => {
    // Text and bytes are mixed because an answer may consist of both, and its length is counted in
    // bytes.
    const path = new URL(server.addAnswer(['a long ', Buffer.from('answer')])).pathname
    expect(await ask(path)).toMatchObject({ status: 200, body: 'a long answer' })
    expect(await ask(path)).toMatchObject({ status: 404 })
    // A message is answered with the address it is kept under, which the program then uses to take
    // it.
    const { body: address } = await ask(MESSAGES_PATH, {}, 'a long request')
    expect(String(Buffer.from(server.takeMessage(address)))).toBe('a long request')
    expect(() => server.takeMessage(address)).toThrow('No message')
  })
})
