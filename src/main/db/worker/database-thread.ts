import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { Worker } from 'node:worker_threads'
import { findProgramFolder } from '../../utils/program-folder'
import { type DatabaseWork, databaseWork, type WorkName, type WorkRequest } from './database-work'
import { failureToError, type WorkFailure } from './work-failure'

/** Looks for damage without holding up the program; throws a `DatabaseIntegrityError` for it. */
export const verifyDatabase = (...args: Parameters<DatabaseWork['verify']>) => run('verify', args)

/** Copies a database that may be in use, as it was at one moment. */
export const copyDatabase = (...args: Parameters<DatabaseWork['copy']>) => run('copy', args)

async function run<Name extends WorkName>(name: Name, args: Parameters<DatabaseWork[Name]>) {
  const script = findWorkerScript()
  if (script) return askThread(script, name, args)
  const work = databaseWork[name] as (...args: readonly unknown[]) => unknown
  await work(...args)
}

/** None when the program runs from its sources, as unit tests do; the work is then done here. */
function findWorkerScript(): string | null {
  if (!import.meta.url.endsWith('.js')) return null
  const script = join(findProgramFolder(), 'dist', 'main', 'database-worker.js')
  return existsSync(script) ? script : null
}

type Reply = { readonly id: number; readonly failure?: WorkFailure }
type Asked = { readonly resolve: () => void; readonly reject: (error: unknown) => void }
type Thread = { readonly worker: Worker; readonly asked: Map<number, Asked> }

const WORKER_IDLE_MS = 60_000

let thread: Thread | null = null
let idleTimer: NodeJS.Timeout | undefined
let lastId = 0

function askThread(script: string, name: WorkName, args: readonly unknown[]): Promise<void> {
  clearTimeout(idleTimer)
  thread ??= startThread(script)
  const { worker, asked } = thread
  lastId += 1
  const request: WorkRequest = { id: lastId, name, args }
  return new Promise((resolve, reject) => {
    asked.set(request.id, { resolve, reject })
    worker.ref()
    worker.postMessage(request)
  })
}

function startThread(script: string): Thread {
  const worker = new Worker(script)
  const started: Thread = { worker, asked: new Map() }
  const end = (error: unknown) => {
    if (thread === started) thread = null
    for (const { reject } of started.asked.values()) reject(error)
    started.asked.clear()
  }
  worker.on('message', (reply: Reply) => settle(started, reply))
  worker.on('error', end)
  worker.on('exit', code => end(new Error(`Database worker exited unexpectedly (${code})`)))
  return started
}

function settle({ worker, asked }: Thread, { id, failure }: Reply): void {
  const request = asked.get(id)
  asked.delete(id)
  if (asked.size === 0) rest(worker)
  if (failure) request?.reject(failureToError(failure))
  else request?.resolve()
}

/** An idle thread keeps neither the process alive nor, for long, its memory. */
function rest(worker: Worker): void {
  worker.unref()
  clearTimeout(idleTimer)
  idleTimer = setTimeout(() => {
    thread = null
    worker.terminate()
  }, WORKER_IDLE_MS).unref()
}
