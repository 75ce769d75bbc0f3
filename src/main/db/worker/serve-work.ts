import { getPriority, setPriority } from 'node:os'
import { parentPort } from 'node:worker_threads'
import { describeFailure } from './work-failure'

/** The tasks of a thread, by name. Arguments and results are copied between the threads. */
export type Work = Readonly<Record<string, (...args: never[]) => unknown>>

export type WorkRequest = {
  readonly id: number
  readonly task: string
  readonly args: readonly unknown[]
}

export const runTask = (work: Work, { task, args }: Omit<WorkRequest, 'id'>): unknown =>
  work[task]?.(...(args as never[]))

/** The program of a thread: does what it is asked, and answers each request once. */
export function serveWork(work: Work): void {
  // Behind whatever the writer does. Elsewhere this would slow down the whole program: only on Linux
  // has a thread a priority of its own.
  if (process.platform === 'linux') setPriority(Math.max(5, getPriority()))

  parentPort?.on('message', async (request: WorkRequest) => {
    try {
      parentPort?.postMessage({ id: request.id, result: await runTask(work, request) })
    } catch (error) {
      parentPort?.postMessage({ id: request.id, failure: describeFailure(error) })
    }
  })
}
