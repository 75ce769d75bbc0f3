import type { Session } from '../browser/protocol'
import { EventSource } from '../events'
import type { LoopbackServer } from '../server/loopback-server'
import { systemRegion } from '../system/region'
import type { Frame, Page, RequestContext, RequestListener, Unsubscribe } from '../types'
import { CONNECTION, type FromPage, PATH_OF_FILE, type PageNotice, type ToPage } from './connection'
import { Attachments, decodeMessage, decodeValue, encodeValue, messageParts } from './value-codec'

type KnownFrame = { url: string }

const BINDING = 'larkspineSend'
const CONNECTION_IN_PAGE = `globalThis[Symbol.for(${JSON.stringify(CONNECTION.description)})]`

/** A page gets longer texts several times faster from the loopback server than through the pipe. */
const LONGEST_PIPED_RESULT = 100_000

/**
 * The main process's end of the bridge to one page. The browser tells which script context is calling,
 * and which document in which frame that context belongs to: nothing here rests on the page's word.
 */
export class PageBridge {
  readonly mainFrame: Frame
  readonly #session: Session
  readonly #mainFrameId: string
  readonly #requests: ReadonlyMap<string, RequestListener>
  readonly #server: LoopbackServer
  readonly #frames = new Map<string, KnownFrame>()
  readonly #underWay = new Set<Promise<unknown>>()
  readonly #answers = new Map<number, string[]>()
  readonly #frameIds = new Map<number, string>()
  readonly #messages = new EventSource<Record<string, readonly unknown[]>>()

  constructor(
    session: Session,
    mainFrameId: string,
    requests: ReadonlyMap<string, RequestListener>,
    server: LoopbackServer,
  ) {
    this.#session = session
    this.#mainFrameId = mainFrameId
    this.#requests = requests
    this.#server = server
    this.mainFrame = this.#frame(mainFrameId)
  }

  /** From here on every document of the page finds the bridge before its first own script runs. */
  async install(sender: Page, script: string, onNotice: (notice: PageNotice) => void) {
    this.#followFrames()
    this.#session.on('Runtime.bindingCalled', ({ name, payload, executionContextId }) => {
      if (name !== BINDING) return
      try {
        this.#receive(sender, executionContextId, decodeValue(payload) as FromPage, onNotice)
      } catch (error) {
        console.error('A page sent what cannot be read:', error)
      }
    })
    await Promise.all([
      this.#session.send('Runtime.enable'),
      // For each error that a page creates, the browser would look up its lines, and parse whole scripts again.
      this.#session.send('Runtime.setMaxCallStackSizeToCapture', { size: 0 }),
      this.#session.send('Runtime.addBinding', { name: BINDING }),
      this.#session.send('Page.addScriptToEvaluateOnNewDocument', {
        source: this.#withPreparation(script),
      }),
    ])
  }

  #withPreparation(script: string): string {
    return `{
      const send = globalThis.${BINDING}
      delete globalThis.${BINDING}
      const platform = ${JSON.stringify(process.platform)}
      const region = ${JSON.stringify(systemRegion())}
      const channels = ${JSON.stringify([...this.#requests.keys()])}
      ${CONNECTION_IN_PAGE} = { send, platform, region, channels }
      try {
        ${script}
      } catch (error) {
        console.error(error)
        send(JSON.stringify(['notice', { type: 'bridgeFailed', message: String(error) }]))
      }
    }`
  }

  /** To the page's own document; dropped while there is none. */
  post(message: ToPage): void {
    for (const [contextId, frameId] of this.#frameIds) {
      if (frameId !== this.#mainFrameId) continue
      this.#sendAnswers(contextId)
      this.#deliver(contextId, encodeValue(message))
    }
  }

  onMessage(channel: string, listener: (...args: unknown[]) => void): Unsubscribe {
    return this.#messages.on(channel, args => listener(...args))
  }

  /** What the page asked for last is still done after it has gone. */
  async requestsAreDone(): Promise<void> {
    await Promise.allSettled(this.#underWay)
  }

  #frame(id: string): KnownFrame {
    const frame = this.#frames.get(id) ?? { url: '' }
    this.#frames.set(id, frame)
    return frame
  }

  #followFrames(): void {
    this.#session.on('Page.frameNavigated', ({ frame }) => {
      this.#frame(frame.id).url = frame.url + (frame.urlFragment ?? '')
    })
    this.#session.on('Page.navigatedWithinDocument', ({ frameId, url }) => {
      this.#frame(frameId).url = url
    })
    this.#session.on('Page.frameDetached', ({ frameId, reason }) => {
      if (reason === 'remove') this.#frames.delete(frameId)
    })
    this.#session.on('Runtime.executionContextCreated', ({ context }) => {
      if (context.auxData.isDefault) this.#frameIds.set(context.id, context.auxData.frameId)
    })
    this.#session.on('Runtime.executionContextDestroyed', ({ executionContextId }) => {
      this.#frameIds.delete(executionContextId)
    })
    this.#session.on('Runtime.executionContextsCleared', () => this.#frameIds.clear())
  }

  #receive(
    sender: Page,
    contextId: number,
    message: FromPage,
    onNotice: (notice: PageNotice) => void,
  ): void {
    if (message[0] === 'requestAt') {
      const request = decodeMessage(this.#server.takeMessage(message[1])) as FromPage
      this.#receive(sender, contextId, request, onNotice)
      return
    }
    const frameId = this.#frameIds.get(contextId)
    const senderFrame = frameId === undefined ? undefined : this.#frames.get(frameId)
    if (message[0] === 'request') {
      const [, id, channel, args] = message
      const isForBridge = channel === PATH_OF_FILE && senderFrame === this.mainFrame
      const answer = isForBridge
        ? this.#pathOfFile(contextId, args[0])
        : callListener(this.#requests, channel, { sender, senderFrame }, args)
      this.#reply(contextId, id, answer)
      return
    }
    if (senderFrame !== this.mainFrame) return
    if (message[0] === 'notice') onNotice(message[1])
    else this.#messages.emit(message[1], message[2])
  }

  async #reply(contextId: number, id: number, answer: Promise<unknown>): Promise<void> {
    this.#underWay.add(answer)
    const attachments = new Attachments()
    const text = await answer
      .then(value => encodeValue(['result', id, value] satisfies ToPage, attachments))
      .catch(error => encodeValue(['failure', id, messageOf(error)] satisfies ToPage))
    this.#underWay.delete(answer)
    if (attachments.size === 0 && text.length <= LONGEST_PIPED_RESULT)
      return this.#answer(contextId, text)
    const address = this.#server.addAnswer(messageParts(text, attachments))
    this.#answer(contextId, encodeValue(['resultAt', id, address] satisfies ToPage))
  }

  /** A screen that opens asks for many things at once. What is answered at once travels together. */
  #answer(contextId: number, text: string): void {
    const ready = this.#answers.get(contextId)
    if (ready) return void ready.push(text)
    this.#answers.set(contextId, [text])
    queueMicrotask(() => this.#sendAnswers(contextId))
  }

  #sendAnswers(contextId: number): void {
    const ready = this.#answers.get(contextId)
    this.#answers.delete(contextId)
    if (ready) this.#deliver(contextId, ...ready)
  }

  #deliver(contextId: number, ...texts: readonly string[]): void {
    this.#session.tell('Runtime.evaluate', {
      contextId,
      expression: `${CONNECTION_IN_PAGE}.receive([${texts.map(quoteJson)}])`,
      silent: true,
    })
  }

  async #pathOfFile(contextId: number, id: unknown): Promise<string> {
    const { result } = await this.#session.send('Runtime.evaluate', {
      contextId,
      expression: `${CONNECTION_IN_PAGE}.fileOf(${Number(id)})`,
    })
    const { path } = await this.#session.send('DOM.getFileInfo', { objectId: result.objectId })
    this.#session.tell('Runtime.releaseObject', { objectId: result.objectId })
    return path
  }
}

/** The listener runs, or refuses, before the next message is read. */
async function callListener(
  requests: ReadonlyMap<string, RequestListener>,
  channel: string,
  context: RequestContext,
  args: readonly unknown[],
): Promise<unknown> {
  const listener = requests.get(channel)
  if (!listener) throw new Error(`Nothing serves the request "${channel}"`)
  return listener(context, ...args)
}

/** JSON as a script's text. Single quotes spare the thousands of double ones in a document their escapes. */
const quoteJson = (json: string) => `'${inAscii(json).replace(/[\\']/g, '\\$&')}'`

/**
 * A single typographic quote makes Node and the browser keep a whole text in two bytes a letter, and every
 * copy of it on the way slower. Where many letters are beyond ASCII, their escapes would cost more.
 */
function inAscii(json: string): string {
  const extraBytes = Buffer.byteLength(json) - json.length
  if (extraBytes === 0 || extraBytes > json.length / 10) return json
  // as bytes first: `replace` works through them faster, and gives back one byte a letter
  return Buffer.from(json)
    .toString('latin1')
    .replace(/[\x80-\xff]+/g, escapeUtf8)
}

const escapeUtf8 = (bytes: string): string =>
  Buffer.from(bytes, 'latin1')
    .toString()
    .replace(/./gs, letter => `\\u${letter.charCodeAt(0).toString(16).padStart(4, '0')}`)

function messageOf(error: unknown): string {
  return error instanceof Error ? error.message : String(error)
}
