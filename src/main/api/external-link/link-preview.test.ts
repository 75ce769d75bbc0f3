/*
 * Checks which addresses a link preview may contact, what is read from a page and how requests
 * end. Preview requests go to a local HTTP server: https.request is replaced by a function that
 * keeps the path and sends it there. Where a built-in module is mocked, syncBuiltinESMExports has
 * to follow, because named imports of it otherwise keep the real function.
 */
import dns from 'node:dns'
import http from 'node:http'
import https from 'node:https'
import { syncBuiltinESMExports } from 'node:module'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest'
import { getExternalLinkPicture, getExternalLinkPreviewMetadata } from './link-preview'
import {
  guardedLookup,
  isBlockedPreviewAddress,
  isSafePreviewTarget,
} from './preview-address-guard'
import { readPreviewPage } from './read-preview-page'

describe('the guard around previews', () => {
  it.each([
    'https://localhost/x',
    'https://LOCALHOST./x',
    'https://printer.local/',
    'https://a.localhost/',
    'https://127.0.0.1/',
    'https://2130706433/',
    'https://0x7f.1/',
    'https://[::1]/',
    'https://[::ffff:7f00:1]/',
    'https://[64:ff9b::a00:1]/',
    'http://a.test/',
    'nonsense',
  ])('keeps away from %s', address => expect(isSafePreviewTarget(address)).toBe(false))

  it('lets public addresses pass', () => {
    for (const address of [
      'https://a.test/',
      'https://93.184.216.34/',
      'https://[2606:4700::1]/',
    ]) {
      expect(isSafePreviewTarget(address), address).toBe(true)
    }
    // A host name such as a.test is no IP address, and the check blocks it as well.
    for (const address of [
      '10.0.0.5',
      '169.254.169.254',
      '255.255.255.255',
      '::ffff:10.0.0.1',
      'a.test',
    ]) {
      expect(isBlockedPreviewAddress(address), address).toBe(true)
    }
  })

  it('refuses a host as soon as one of its addresses is private', async () => {
    const answer = vi.spyOn(dns, 'lookup')
    const resolve = (...addresses: string[]) => {
      const found = addresses.map(address => ({ address, family: 4 }))
      answer.mockImplementation(((
        _host: string,
        _options: object,
        done: (error: null, found: object[]) => void,
      ) => done(null, found)) as never)
      syncBuiltinESMExports()
      return new Promise(settle =>
        guardedLookup('a.test', { all: true }, (error, found) => settle(error?.code ?? found)),
      )
    }
    expect(await resolve('93.184.216.34', '10.0.0.5')).toBe('EPREVIEWBLOCKED')
    // An empty answer is refused too, so a host needs at least one address to pass.
    expect(await resolve()).toBe('EPREVIEWBLOCKED')
    expect(await resolve('93.184.216.34')).toEqual([{ address: '93.184.216.34', family: 4 }])
    answer.mockRestore()
    syncBuiltinESMExports()
  })
})

describe('readPreviewPage', () => {
  it('reads what a page says of itself, in the order of the page', () => {
    const page = readPreviewPage(
      `<TITLE lang="en">Fish &amp;amp;\n Chips</TITLE><meta name=viewport><meta name="description" content="Plain">
      <meta property="og:description" content='Rich'><meta content="/img/cover.png" property="OG:image">
      <link rel="stylesheet" href="a.css"><link href="//cdn.test/i.png" rel="Shortcut Icon">`,
      'https://a.test/deep/page',
    )
    // Entities are decoded once, so a doubly escaped ampersand stays escaped once. The plain
    // description wins because it stands first, /img/cover.png takes the page's host, and
    // //cdn.test the page's scheme.
    expect(page).toEqual({
      title: 'Fish &amp; Chips',
      description: 'Plain',
      imageUrl: 'https://a.test/img/cover.png',
      siteName: null,
      faviconUrl: 'https://cdn.test/i.png',
    })
  })

  it('hands on no picture from the own network', () => {
    const html =
      '<meta property="og:image" content="https://192.168.0.1/x"><link rel="icon" href="http://a.test/i">'
    expect(readPreviewPage(html, 'https://a.test/')).toMatchObject({
      imageUrl: null,
      faviconUrl: null,
    })
    // The default icon stands in when a page names none; above, a refused icon gave null instead.
    expect(readPreviewPage('', 'https://a.test/').faviconUrl).toBe('https://a.test/favicon.ico')
  })

  it.each([
    '<meta ',
    '<title',
    '<title>',
    'a="',
    "a = '",
    '<meta a',
    '<link rel="icon" ',
    'a ',
    ' ',
    '</title ',
  ])('comes to an end with megabytes of %j', piece => {
    // Each piece is repeated to about four million characters, the first one 666,666 times. A
    // reader that scans the rest again for each unfinished tag would hardly end within the test's
    // time, and the description in front must still be found.
    const html = `<meta name="description" content="Tides"><meta ${piece.repeat(4_000_000 / piece.length)}`
    for (const page of [html, `${html}>`]) {
      expect(readPreviewPage(page, 'https://a.test/').description).toBe('Tides')
    }
  })
})

describe('getExternalLinkPreviewMetadata', () => {
  // The pages that should be refused still carry a title, so a null title shows that it was
  // ignored. /declared and /poster never end their response, and /broken drops the connection
  // after its title was sent.
  const pages: Record<string, (response: http.ServerResponse) => void> = {
    '/': response => response.setHeader('content-type', 'text/html').end('<title>Tides</title>'),
    '/moved': response =>
      response.writeHead(301, { location: '/', 'content-type': 'text/html' }).end('<title>No'),
    '/pdf': response =>
      response.setHeader('content-type', 'application/pdf').end('<title>No</title>'),
    '/long': response => {
      response.setHeader('content-type', 'text/html')
      // 600,000 spaces push the description past what is read, while the title at the start is
      // kept.
      response.write(
        `<title>Long</title>${' '.repeat(600_000)}<meta name="description" content="too late">`,
      )
    },
    '/declared': response =>
      response
        .writeHead(200, { 'content-type': 'text/html', 'content-length': 600_000 })
        .write('<title>No</title>'),
    '/cover': response => response.setHeader('content-type', 'image/png; x=y').end('png'),
    '/poster': response => response.setHeader('content-type', 'image/png').write('x'.repeat(3e6)),
    '/broken': response => {
      response.writeHead(200, { 'content-type': 'text/html' }).write('<title>No</title>')
      setTimeout(() => response.destroy(), 20)
    },
  }
  // A path without an entry, such as /silent, gets no answer at all.
  const server = http.createServer((request, response) => pages[request.url ?? '']?.(response))

  beforeAll(async () => {
    await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
    const { port } = server.address() as AddressInfo
    // The numeric host needs no name lookup, so a guard on lookups does not get in the way of the
    // local server.
    const toServer = (url: string, options: http.RequestOptions) =>
      http.request(`http://127.0.0.1:${port}${new URL(url).pathname}`, options)
    vi.spyOn(https, 'request').mockImplementation(toServer as never)
    syncBuiltinESMExports()
  })
  afterAll(() => {
    vi.restoreAllMocks()
    syncBuiltinESMExports()
    // close() alone would wait for the responses that were left open.
    server.closeAllConnections()
    server.close()
  })

  it.each([
    ['/', 'Tides'],
    ['/moved', null],
    ['/pdf', null],
    ['/long', 'Long'],
    ['/declared', null],
    ['/broken', null],
  ])('of %s has the title %j', async (path, title) => {
    const preview = await getExternalLinkPreviewMetadata(`https://A.test${path}`)
    expect(preview).toMatchObject({
      url: `https://a.test${path}`,
      domain: 'a.test',
      title,
      description: null,
    })
  })

  // The parameter x=y of the content type is dropped, and cG5n is "png" in base64. The poster's
  // 3,000,000 characters are not taken, nor is an HTML page in place of a picture.
  it.each([
    ['https://a.test/cover', 'data:image/png;base64,cG5n'],
    ['https://a.test/poster', null],
    ['https://a.test/', null],
    ['https://localhost/cover', null],
  ])('has the picture at %s as %j', async (url, picture) => {
    expect(await getExternalLinkPicture(url)).toBe(picture)
  })

  it('connects to no private address behind a public name', async () => {
    const { port } = server.address() as AddressInfo
    vi.spyOn(dns, 'lookup').mockImplementationOnce(((
      _host: string,
      _options: object,
      done: (error: null, found: object[]) => void,
    ) => done(null, [{ address: '127.0.0.1', family: 4 }])) as never)
    // Connects by name this time, so that the lookup runs and answers 127.0.0.1. The local server
    // would serve "Tides" at this path, so a null title shows that the page was not fetched.
    const byName = (_url: string, options: http.RequestOptions) =>
      http.request(`http://a.test:${port}/`, options)
    vi.mocked(https.request).mockImplementationOnce(byName as never)
    syncBuiltinESMExports()
    expect(await getExternalLinkPreviewMetadata('https://a.test/')).toMatchObject({ title: null })
  })

  it('gives up on a page that never answers', async () => {
    const timeLimit = new AbortController()
    vi.spyOn(AbortSignal, 'timeout').mockReturnValueOnce(timeLimit.signal)
    // Ends the time limit as soon as the request has arrived, so the test need not wait for it.
    server.once('request', () => timeLimit.abort())
    expect(await getExternalLinkPreviewMetadata('https://a.test/silent')).toMatchObject({
      title: null,
    })
  })

  it('asks nobody for an address of the own computer, and refuses what is no address', async () => {
    // The mock keeps its calls across tests, so their number is noted first and must be the same
    // at the end.
    const requests = vi.mocked(https.request).mock.calls.length
    expect(await getExternalLinkPreviewMetadata('https://localhost/x')).toMatchObject({
      title: null,
      domain: 'localhost',
    })
    await expect(getExternalLinkPreviewMetadata('http://a.test')).rejects.toThrow('must use https')
    expect(vi.mocked(https.request).mock.calls).toHaveLength(requests)
  })
})
