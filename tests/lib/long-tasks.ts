/** Nothing should take longer than 200 ms; beside other work of the machine, the same takes twice as long. */
const LIMIT_MS = 400

/** What the scheduler counts for the main thread: on a busy machine, others have the processor meanwhile. */
const source = `
  import { readFileSync } from 'node:fs'
  import { isMainThread } from 'node:worker_threads'
  const timeWorked = () =>
    Number(readFileSync('/proc/self/task/' + process.pid + '/schedstat', 'utf8').split(' ')[0]) / 1e6
  let last = timeWorked()
  const look = () => {
    const now = timeWorked()
    if (now - last > ${LIMIT_MS}) console.log('The main process was busy for ' + Math.round(now - last) + ' ms')
    last = now
  }
  if (isMainThread) setInterval(look, 5).unref()`

/** The environment of a program that logs whenever its main process answers nobody for too long. */
export const logLongTasks = {
  NODE_OPTIONS: `--import data:text/javascript,${encodeURIComponent(source)}`,
}

export const longTasksIn = (log: string) => log.match(/The main process was busy for \d+ ms/g) ?? []
