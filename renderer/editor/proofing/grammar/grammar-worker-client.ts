import type { GrammarIssue, GrammarReply, GrammarRequest } from './grammar-messages'

const ANSWER_LIMIT_MS = 15_000
/** The first answer includes the start of the checker: seconds at best, and more on a busy computer. */
const FIRST_ANSWER_LIMIT_MS = 90_000

type Job = {
  readonly id: number
  readonly owner: unknown
  readonly request: GrammarRequest
  readonly resolve: (issues: readonly GrammarIssue[] | null) => void
  readonly reject: (error: Error) => void
}

type GrammarWorker = Pick<Worker, 'postMessage' | 'terminate' | 'addEventListener'>

/** Sends the worker one passage at a time. Of each owner only the newest request waits. */
export class GrammarWorkerClient {
  #worker: GrammarWorker | undefined
  readonly #queue = new Map<unknown, Job>()
  #active: Job | undefined
  #timeout: ReturnType<typeof setTimeout> | undefined
  #sequence = 0
  #failure: Error | undefined

  constructor(private readonly createWorker: () => GrammarWorker) {}

  /** Resolves to null for a passage that was superseded or cancelled. */
  lint(owner: unknown, request: GrammarRequest): Promise<readonly GrammarIssue[] | null> {
    if (this.#failure) return Promise.reject(this.#failure)
    return new Promise((resolve, reject) => {
      this.#queue.get(owner)?.resolve(null)
      this.#queue.set(owner, { id: ++this.#sequence, owner, request, resolve, reject })
      try {
        this.#submit()
      } catch {
        this.stop(new Error('Harper worker could not start'))
      }
    })
  }

  cancel(owner: unknown): void {
    this.#queue.get(owner)?.resolve(null)
    this.#queue.delete(owner)
    // it stays active, since the worker can't be interrupted
    if (this.#active?.owner === owner) this.#active?.resolve(null)
  }

  /** Every request fails from now on, until `restart`. */
  stop(error = new Error('Harper runtime closed')): void {
    clearTimeout(this.#timeout)
    this.#failure = error
    this.#worker?.terminate()
    this.#worker = undefined
    for (const job of [this.#active, ...this.#queue.values()]) job?.reject(error)
    this.#active = undefined
    this.#queue.clear()
  }

  restart(): void {
    this.#failure = undefined
  }

  #submit() {
    const [job] = this.#queue.values()
    if (this.#active || !job) return
    this.#queue.delete(job.owner)
    this.#active = job
    const limitMs = this.#worker ? ANSWER_LIMIT_MS : FIRST_ANSWER_LIMIT_MS
    this.#worker ??= this.#startWorker()
    const giveUp = () => this.stop(new Error('Harper worker timed out'))
    this.#timeout = setTimeout(giveUp, limitMs)
    this.#worker.postMessage({ id: job.id, ...job.request })
  }

  #startWorker() {
    const worker = this.createWorker()
    worker.addEventListener('message', ({ data }) => this.#settle(data))
    worker.addEventListener('error', () => this.stop(new Error('Harper worker failed')))
    worker.addEventListener('messageerror', () =>
      this.stop(new Error('Harper worker response failed')),
    )
    return worker
  }

  #settle(reply: GrammarReply) {
    const job = this.#active
    if (job?.id !== reply.id) return
    clearTimeout(this.#timeout)
    this.#active = undefined
    if ('error' in reply) job.reject(new Error(reply.error))
    else job.resolve(reply.issues)
    this.#submit()
  }
}
