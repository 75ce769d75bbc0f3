import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { Worker } from 'node:worker_threads'
import { findProgramFolder } from '../../utils/program-folder'
import { runTask, type Work, type WorkRequest } from './serve-work'
import { failureToError, type WorkFailure } from './work-failure'

export type WorkThreadOptions<Tasks extends Work> = {
  /** For error messages. */
  readonly name: string
  /** The built file that serves the tasks. */
  readonly script: string
  /** The same tasks, for when the program runs from its sources, as unit tests do. */
  readonly loadWork: () => Promise<Tasks>
}

type Reply = { readonly id: number; readonly result?: unknown; readonly failure?: WorkFailure }
type Asked = {
  readonly resolve: (result: unknown) => void
  readonly reject: (error: unknown) => void
}
/** Each worker has its own requests, so that the exit of an old one can't fail those of the next. */
type Thread = { readonly worker: Worker; readonly asked: Map<number, Asked> }

const WORKER_IDLE_MS = 60_000

/** A worker thread that starts with its first task and ends after a minute without one. */
export function createWorkThread<Tasks extends Work>(options: WorkThreadOptions<Tasks>) {
  let thread: Thread | null = null
  let idleTimer: NodeJS.Timeout | undefined
  let lastId = 0

  async function run<Task extends keyof Tasks & string>(
    task: Task,
    ...args: Parameters<Tasks[Task]>
  ): Promise<Awaited<ReturnType<Tasks[Task]>>> {
    const script = findScript(options.script)
    const result = script
      ? ask(script, task, args)
      : runTask(await options.loadWork(), { task, args })
    return (await result) as Awaited<ReturnType<Tasks[Task]>>
  }

  function ask(script: string, task: string, args: readonly unknown[]): Promise<unknown> {
    clearTimeout(idleTimer)
    thread ??= start(script)
    const { worker, asked } = thread
    lastId += 1
    const request: WorkRequest = { id: lastId, task, args }
    return new Promise((resolve, reject) => {
      asked.set(request.id, { resolve, reject })
      worker.ref()
      worker.postMessage(request)
    })
  }

  function start(script: string): Thread {
    const worker = new Worker(script)
    const started: Thread = { worker, asked: new Map() }
    const end = (error: unknown) => {
      if (thread === started) thread = null
      for (const { reject } of started.asked.values()) reject(error)
      started.asked.clear()
    }
    worker.on('message', (reply: Reply) => settle(started, reply))
    worker.on('error', end)
    worker.on('exit', code =>
      end(new Error(`${options.name} worker exited unexpectedly (${code})`)),
    )
    return started
  }

  function settle(from: Thread, { id, result, failure }: Reply): void {
    const request = from.asked.get(id)
    from.asked.delete(id)
    if (from === thread && from.asked.size === 0) {
      // An idle thread keeps neither the process alive nor, for long, its memory.
      from.worker.unref()
      idleTimer = setTimeout(terminate, WORKER_IDLE_MS).unref()
    }
    if (failure) request?.reject(failureToError(failure))
    else request?.resolve(result)
  }

  /** Requests that are still open fail. */
  async function terminate(): Promise<void> {
    clearTimeout(idleTimer)
    const worker = thread?.worker
    thread = null
    await worker?.terminate()
  }

  return { run, terminate }
}

function findScript(name: string): string | null {
  if (!import.meta.url.endsWith('.js')) return null
  const script = join(findProgramFolder(), 'dist', 'main', name)
  return existsSync(script) ? script : null
}
