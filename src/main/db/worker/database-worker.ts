import { setPriority } from 'node:os'
import { parentPort } from 'node:worker_threads'
import { databaseWork, type WorkRequest } from './database-work'
import { describeFailure } from './work-failure'

// Behind whatever the writer does. Elsewhere this would slow down the whole program: only on Linux has
// a thread a priority of its own.
if (process.platform === 'linux') setPriority(5)

/** The program of the thread: does what it is asked, and answers each request once. */
parentPort?.on('message', async ({ id, name, args }: WorkRequest) => {
  const work = databaseWork[name] as (...args: readonly unknown[]) => unknown
  try {
    parentPort?.postMessage({ id, result: await work(...args) })
  } catch (error) {
    parentPort?.postMessage({ id, failure: describeFailure(error) })
  }
})
