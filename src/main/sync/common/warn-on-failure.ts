import { debugLogger } from '@main/utils/logger'

/** For steps after the point of no return: the operation has succeeded, whatever happens here. */
export async function warnOnFailure<Result>(
  message: string,
  step: () => Result | Promise<Result>,
): Promise<Result | undefined> {
  try {
    return await step()
  } catch (error) {
    debugLogger.backup('warn', message, error)
    return undefined
  }
}
