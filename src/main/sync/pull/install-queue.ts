import { settleWithin } from '../common/settle-within'

/** Runs work one item at a time, and knows whether the running item has begun to replace the database. */
export function createInstallQueue() {
  let chain: Promise<unknown> = Promise.resolve()
  let installing: Promise<void> | null = null
  let endInstall = () => {}

  return {
    enqueue<Result>(work: () => Promise<Result>): Promise<Result> {
      const done = chain.then(work).finally(() => {
        endInstall()
        installing = null
      })
      chain = done.catch(() => {})
      return done
    },
    /** Lasts until the running work ends. */
    beginInstall(): void {
      installing = new Promise(resolve => {
        endInstall = resolve
      })
    },
    isInstalling: () => installing !== null,
    waitForWork: (boundMs: number) => settleWithin(chain, boundMs, null),
    /** Has no bound: an install that has begun must end. */
    waitForInstall: async () => installing,
  }
}
