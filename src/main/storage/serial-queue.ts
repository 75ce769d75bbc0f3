/** Returns a function that runs operations one at a time, in order. A failure doesn't block the next. */
export function createSerialQueue() {
  let tail: Promise<unknown> = Promise.resolve()
  return <T>(operation: () => T | Promise<T>): Promise<T> => {
    const outcome = tail.then(() => operation())
    tail = outcome.catch(() => {})
    return outcome
  }
}
