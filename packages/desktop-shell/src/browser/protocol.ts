import type { Readable, Writable } from 'node:stream'

// biome-ignore lint/suspicious/noExplicitAny: the browser's own protocol; each caller knows its part
export type Parameters = Record<string, any>

type Message = {
  readonly id?: number
  readonly sessionId?: string
  readonly method?: string
  readonly params?: Parameters
  readonly result?: Parameters
  readonly error?: { readonly message: string }
}

type Pending = {
  readonly method: string
  readonly sessionId: string | undefined
  readonly resolve: (result: Parameters) => void
  readonly reject: (error: Error) => void
}

type Handler = (params: Parameters) => void

/** Commands to, and events of, one thing in the browser: the browser itself, a page, a worker. */
export class Session {
  readonly #connection: Connection
  readonly #handlers = new Map<string, Handler[]>()

  constructor(
    connection: Connection,
    readonly id: string | undefined,
  ) {
    this.#connection = connection
  }

  send(method: string, params: Parameters = {}): Promise<Parameters> {
    return this.#connection.send(method, params, this.id)
  }

  /** For commands whose failure only means that the other side has gone. */
  tell(method: string, params: Parameters = {}): void {
    this.send(method, params).catch(() => {})
  }

  on(method: string, handler: Handler): void {
    this.#handlers.set(method, [...(this.#handlers.get(method) ?? []), handler])
  }

  receive(method: string, params: Parameters): void {
    for (const handler of this.#handlers.get(method) ?? []) handler(params)
  }

  /** The value of an expression, awaited, as plain data. */
  async evaluate<Value>(expression: string): Promise<Value> {
    const { result, exceptionDetails } = await this.send('Runtime.evaluate', {
      expression,
      awaitPromise: true,
      returnByValue: true,
    })
    if (exceptionDetails) {
      throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text)
    }
    return result.value
  }
}

/** The two pipes that a browser started with `--remote-debugging-pipe` is driven through. */
export class Connection {
  readonly browser = new Session(this, undefined)
  readonly #sessions = new Map<string, Session>()
  readonly #pending = new Map<number, Pending>()
  readonly #output: Writable
  #lastId = 0
  #isOpen = true

  constructor(output: Writable, input: Readable) {
    this.#output = output
    output.on('error', () => this.close())
    input.on('error', () => this.close())
    input.on('close', () => this.close())
    input.on('data', this.#splitter())
  }

  send(method: string, params: Parameters, sessionId?: string): Promise<Parameters> {
    if (!this.#isOpen) return Promise.reject(new Error(`${method}: the browser has gone`))
    this.#lastId += 1
    const id = this.#lastId
    return new Promise((resolve, reject) => {
      this.#pending.set(id, { method, sessionId, resolve, reject })
      // written separately: to append the zero byte to a picture would copy the picture
      this.#output.write(JSON.stringify({ id, method, params, sessionId }))
      this.#output.write('\0')
    })
  }

  async attach(targetId: string): Promise<Session> {
    const { sessionId } = await this.browser.send('Target.attachToTarget', {
      targetId,
      flatten: true,
    })
    return this.session(sessionId)
  }

  session(id: string): Session {
    const known = this.#sessions.get(id)
    if (known) return known
    const session = new Session(this, id)
    this.#sessions.set(id, session)
    return session
  }

  close(): void {
    this.#isOpen = false
    this.#abandon(() => true, 'the browser has gone')
  }

  #abandon(isMeant: (pending: Pending) => boolean, reason: string): void {
    for (const [id, pending] of this.#pending) {
      if (!isMeant(pending)) continue
      this.#pending.delete(id)
      pending.reject(new Error(`${pending.method}: ${reason}`))
    }
  }

  /** Nobody answers what was still asked of a page or worker that has gone. */
  #forget(sessionId: string): void {
    this.#sessions.delete(sessionId)
    this.#abandon(pending => pending.sessionId === sessionId, 'the page has gone')
  }

  /** Messages end with a zero byte and arrive in pieces of any size. */
  #splitter(): (data: Buffer) => void {
    let pieces: Buffer[] = []
    return data => {
      let start = 0
      for (let end = data.indexOf(0); end !== -1; end = data.indexOf(0, start)) {
        pieces.push(data.subarray(start, end))
        const text = Buffer.concat(pieces).toString('utf8')
        pieces = []
        start = end + 1
        this.#receive(JSON.parse(text))
      }
      if (start < data.length) pieces.push(data.subarray(start))
    }
  }

  #receive({ id, sessionId, method, params = {}, result = {}, error }: Message): void {
    if (id !== undefined) {
      const pending = this.#pending.get(id)
      this.#pending.delete(id)
      if (error) pending?.reject(new Error(`${pending.method}: ${error.message}`))
      else pending?.resolve(result)
      return
    }
    if (method === undefined) return
    const session = sessionId === undefined ? this.browser : this.session(sessionId)
    session.receive(method, params)
    if (method === 'Target.detachedFromTarget') this.#forget(params.sessionId)
  }
}
