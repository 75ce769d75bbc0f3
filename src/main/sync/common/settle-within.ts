/**
 * The task's result, or the fallback when it takes too long; the task itself keeps running. Reading a
 * file that a cloud client keeps online-only can block for as long as the computer is offline.
 */
export async function settleWithin<Result, Fallback>(
  task: Promise<Result>,
  milliseconds: number,
  fallback: Fallback,
): Promise<Result | Fallback> {
  let timer: NodeJS.Timeout | undefined
  const timeout = new Promise<Fallback>(resolve => {
    timer = setTimeout(resolve, milliseconds, fallback)
  })
  try {
    return await Promise.race([task, timeout])
  } finally {
    clearTimeout(timer)
  }
}
