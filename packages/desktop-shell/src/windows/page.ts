import { type PageNotice, WATCHED_MESSAGES_PATH } from '../bridge/connection'
import { PageBridge } from '../bridge/page-bridge'
import type { Parameters, Session } from '../browser/protocol'
import { EventSource } from '../events'
import {
  ANSWERS_PATH,
  FILE_PATH,
  type LoopbackServer,
  ORIGIN,
  START_PATH,
} from '../server/loopback-server'
import { readTimeZoneAgain } from '../system/time-zone'
import type {
  ConsoleMessage,
  Page,
  PageEvents,
  PageGone,
  Rectangle,
  RequestListener,
  Unsubscribe,
} from '../types'
import { UnloadGuard } from './unload-guard'

/** What a page needs of the window and the shell around it. */
export type PageSurroundings = {
  readonly server: LoopbackServer
  readonly requests: ReadonlyMap<string, RequestListener>
  /** The text of the script that builds the page's end of the bridge. */
  readonly bridgeScript: string
  /** In which the browser has started. */
  readonly timeZone: string
  /** Tells the page's window, which waits empty, where to go. */
  readonly sendFirstDocument: (address: string) => void
  readonly closeTarget: () => void
  readonly zoom: (factor: number) => Promise<void>
  readonly focusChanged: (isFocused: boolean) => void
  readonly closeAsked: () => void
  readonly unloadRefused: () => void
}

const LONGEST_UNLOAD_MS = 2000

/** Requests that are sent again when they fail: all but the first attempt to upload a message. */
const WATCHED_PATHS = [
  '/*.*',
  `${START_PATH}*`,
  `${FILE_PATH}*`,
  `${ANSWERS_PATH}*`,
  WATCHED_MESSAGES_PATH,
]

let lastId = 0

export class BrowserPage extends EventSource<PageEvents> implements Page {
  readonly id: number
  isDestroyed = false
  isCrashed = false
  zoomFactor = 1

  readonly #session: Session
  readonly #surroundings: PageSurroundings
  readonly #bridge: PageBridge
  readonly #guard: UnloadGuard
  readonly #mainFrameId: string
  #document: string | null = null
  #timeZone: string

  constructor(session: Session, mainFrameId: string, surroundings: PageSurroundings) {
    super()
    lastId += 1
    this.id = lastId
    this.#session = session
    this.#mainFrameId = mainFrameId
    this.#surroundings = surroundings
    this.#timeZone = surroundings.timeZone
    this.#bridge = new PageBridge(session, mainFrameId, surroundings.requests, surroundings.server)
    this.#guard = new UnloadGuard(session, mainFrameId, {
      closeAsked: surroundings.closeAsked,
      refusedByPage: () => {
        this.#bridge.post(['mayUnload', false])
        surroundings.unloadRefused()
      },
    })
  }

  get mainFrame() {
    return this.#bridge.mainFrame
  }

  async prepare(): Promise<void> {
    this.#reportEvents()
    this.#session.on('Fetch.requestPaused', request => this.#answerPaused(request))
    await Promise.all([
      this.#session.send('Page.enable'),
      this.#session.send('Page.setLifecycleEventsEnabled', { enabled: true }),
      this.interceptRequests(),
      this.#bridge.install(this, this.#surroundings.bridgeScript, notice => this.#notice(notice)),
    ])
    await this.#startAgain()
  }

  async load(document: string): Promise<void> {
    const address = addressOf(document)
    const isFirst = this.#document === null
    this.#document = new URL(address).pathname
    if (isFirst) return this.#surroundings.sendFirstDocument(address)
    this.#guard.leave()
    await this.#session.send('Page.navigate', { url: address })
  }

  async reload(): Promise<void> {
    this.#guard.leave()
    // the question whether to leave would bring the window in front of the one that somebody writes in
    this.#bridge.post(['mayUnload', true])
    await this.#session.send('Page.reload', { ignoreCache: true })
  }

  send(channel: string, ...args: readonly unknown[]): void {
    this.#bridge.post(['event', channel, args])
  }

  onMessage(channel: string, listener: (...args: unknown[]) => void): Unsubscribe {
    return this.#bridge.onMessage(channel, listener)
  }

  async setZoomFactor(factor: number): Promise<void> {
    if (factor === this.zoomFactor) return
    this.zoomFactor = factor
    await this.#surroundings.zoom(factor)
  }

  async capture(area?: Rectangle): Promise<Uint8Array> {
    const { data } = await this.#session.send('Page.captureScreenshot', {
      format: 'png',
      ...(area && { clip: { ...area, scale: 1 }, captureBeyondViewport: true }),
    })
    return Buffer.from(data, 'base64')
  }

  /** Closes unless the page itself objects. */
  async close(): Promise<void> {
    this.#guard.askPage()
    this.#bridge.post(['mayUnload', true])
    await this.#session.send('Page.close')
  }

  async closeAtOnce(): Promise<void> {
    this.#guard.leave()
    // `Page.close` waits for the page's `beforeunload`, which a page that hangs never runs
    setTimeout(() => this.#closeWithoutAsking(), LONGEST_UNLOAD_MS).unref()
    await this.#session.send('Page.close')
  }

  #closeWithoutAsking(): void {
    if (!this.isDestroyed) this.#surroundings.closeTarget()
  }

  /** To be repeated when the shell has come to serve another scheme. */
  async interceptRequests(): Promise<void> {
    const schemes = this.#surroundings.server.schemes.map(scheme => ({ urlPattern: `${scheme}:*` }))
    await this.#session.send('Fetch.enable', {
      patterns: [
        ...schemes,
        { urlPattern: '*', resourceType: 'Document' },
        ...WATCHED_PATHS.map(path => ({ urlPattern: ORIGIN + path, requestStage: 'Response' })),
      ],
    })
  }

  #answerPaused(paused: Parameters): void {
    const { requestId, request, responseErrorReason, responseStatusCode } = paused
    if (responseErrorReason === 'Failed') this.#sendAgain(requestId, request.url)
    else if (responseErrorReason || responseStatusCode)
      this.#session.tell('Fetch.continueResponse', { requestId })
    else this.#answerFetch(paused)
  }

  /**
   * When an address of the computer changes, as with Wi-Fi or a VPN, the browser fails every request that still
   * waits for a connection, even one to this computer. The server has not seen it, so nothing is done twice.
   * The browser follows at most 20 redirects, so a request that fails for good still ends.
   */
  #sendAgain(requestId: string, url: string): void {
    this.#session.tell('Fetch.fulfillRequest', {
      requestId,
      responseCode: 307,
      responseHeaders: [{ name: 'location', value: url }],
      // without a body the browser ignores the redirect and reports the failure
      body: btoa(' '),
    })
  }

  /** A new window loads its first address before its requests are watched. */
  async #startAgain(): Promise<void> {
    const { frameTree } = await this.#session.send('Page.getFrameTree')
    const { unreachableUrl } = frameTree.frame
    if (!unreachableUrl?.startsWith(ORIGIN + START_PATH)) return
    this.#guard.leave()
    await this.#session.send('Page.navigate', { url: unreachableUrl })
  }

  /** Files of a scheme are served below the page's own address; documents stay where they are. */
  #answerFetch({ requestId, request, frameId, resourceType }: Parameters): void {
    const url = new URL(request.url)
    if (this.#surroundings.server.schemes.includes(url.protocol.slice(0, -1))) {
      const location = this.#surroundings.server.addressOfFile(request.url)
      this.#session.tell('Fetch.fulfillRequest', {
        requestId,
        responseCode: 302,
        responseHeaders: [{ name: 'location', value: location }],
      })
    } else if (resourceType !== 'Document' || this.#mayShow(url, frameId)) {
      this.#session.tell('Fetch.continueRequest', { requestId })
    } else {
      this.#session.tell('Fetch.fulfillRequest', { requestId, responseCode: 204 })
    }
  }

  /** What a page embeds, it has made itself. */
  #mayShow(url: URL, frameId: string): boolean {
    if (frameId !== this.#mainFrameId) return url.protocol === 'blob:'
    if (url.origin !== ORIGIN) return false
    return url.pathname.startsWith(START_PATH) || url.pathname === this.#document
  }

  #notice(notice: PageNotice): void {
    switch (notice.type) {
      case 'focus':
        if (notice.isFocused) this.#followTimeZone()
        this.#surroundings.focusChanged(notice.isFocused)
        break
      case 'contextMenu':
        this.emit('contextMenu', notice)
        break
      case 'bridgeFailed':
        this.emit('bridgeFailed', notice)
    }
  }

  /** A writer may travel with the program open: neither Node nor the browser looks again by itself. */
  #followTimeZone(): void {
    const timezoneId = readTimeZoneAgain()
    if (timezoneId === this.#timeZone) return
    this.#timeZone = timezoneId
    this.#session.tell('Emulation.setTimezoneOverride', { timezoneId })
    // what shows the date has read it when the window got the focus, which was too early
    this.#session.tell('Runtime.evaluate', { expression: "dispatchEvent(new Event('focus'))" })
  }

  #reportEvents(): void {
    const session = this.#session
    session.on('Page.domContentEventFired', () => this.emit('domReady', undefined))
    session.on('Page.loadEventFired', () => this.emit('loadFinished', undefined))
    session.on('Page.lifecycleEvent', ({ name, frameId }) => {
      if (name === 'firstPaint' && frameId === this.#mainFrameId) this.emit('firstPaint', undefined)
    })
    session.on('Page.frameNavigated', ({ frame }) => {
      if (frame.id !== this.#mainFrameId) return
      this.isCrashed = false
      if (frame.unreachableUrl) this.emit('loadFailed', { url: frame.unreachableUrl })
      else this.#renewZoom()
    })
    session.on('Page.loadEventFired', () => this.#startAgain().catch(() => {}))
    // on a busy computer the page may tell of its new document before the browser has forgotten
    session.on('Page.loadEventFired', () => this.#renewZoom())
    session.on('Runtime.consoleAPICalled', call => {
      this.emit('consoleMessage', consoleMessageOf(call))
    })
    session.on('Runtime.exceptionThrown', ({ exceptionDetails: details }) => {
      this.emit('consoleMessage', {
        level: 'error',
        text: details.exception?.description ?? details.text,
        place: `${details.url ?? ''}:${details.lineNumber + 1}`,
      })
    })
  }

  /** The browser forgets a tab's zoom with its document. */
  #renewZoom(): void {
    if (this.zoomFactor !== 1) this.#surroundings.zoom(this.zoomFactor).catch(() => {})
  }

  /** The process that drew the page has ended; what the page held in memory is lost. */
  reportGone(gone: PageGone): void {
    this.isCrashed = true
    this.emit('gone', gone)
  }

  requestsAreDone(): Promise<void> {
    return this.#bridge.requestsAreDone()
  }

  reportDestroyed(): void {
    this.isDestroyed = true
    this.emit('destroyed', undefined)
  }
}

export const addressOf = (document: string) => new URL(document, `${ORIGIN}/`).href

const levels: Readonly<Record<string, ConsoleMessage['level']>> = {
  error: 'error',
  assert: 'error',
  warning: 'warning',
  debug: 'debug',
}

function consoleMessageOf({ type, args }: Parameters): ConsoleMessage {
  return {
    level: levels[type] ?? 'info',
    text: args.map((value: Parameters) => String(value.value ?? value.description ?? '')).join(' '),
  }
}
