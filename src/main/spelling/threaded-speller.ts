import { once } from 'node:events'
import { Worker } from 'node:worker_threads'
import type { Speller, SpellerReply, SpellerRequest } from './speller'

const ANSWER_LIMIT_MS = 30_000

/** The speller in a thread of its own, started on first use. A thread that dies or hangs is replaced. */
export function createThreadedSpeller(script: string, limitMs = ANSWER_LIMIT_MS): Speller {
  let worker: Worker | undefined
  let last: Promise<unknown> = Promise.resolve()

  async function send(request: SpellerRequest) {
    if (!worker) {
      // an error with nobody waiting would be thrown in this thread; the next request times out
      worker = new Worker(script).on('error', () => {})
    }
    worker.postMessage(request)
    try {
      const [reply] = await once(worker, 'message', { signal: AbortSignal.timeout(limitMs) })
      // an idle speller does not keep the program from ending
      worker.unref()
      return reply as SpellerReply
    } catch (cause) {
      void worker.terminate()
      worker = undefined
      throw new Error('The speller does not answer', { cause })
    }
  }

  function ask<Result>(request: SpellerRequest): Promise<Result> {
    const answer = last.then(async () => {
      const reply = await send(request)
      if ('error' in reply) throw new Error(reply.error)
      return reply.result as Result
    })
    last = answer.catch(() => {})
    return answer
  }

  return {
    load: argument => ask({ method: 'load', argument }),
    findMisspelled: argument => ask({ method: 'findMisspelled', argument }),
    suggest: argument => ask({ method: 'suggest', argument }),
  }
}
