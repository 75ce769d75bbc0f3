import { parentPort } from 'node:worker_threads'
import { databaseWork, type WorkRequest } from './database-work'
import { describeFailure } from './work-failure'

/** The program of the thread: does what it is asked, and answers each request once. */
parentPort?.on('message', async ({ id, name, args }: WorkRequest) => {
  const work = databaseWork[name] as (...args: readonly unknown[]) => unknown
  try {
    parentPort?.postMessage({ id, result: await work(...args) })
  } catch (error) {
    parentPort?.postMessage({ id, failure: describeFailure(error) })
  }
})
