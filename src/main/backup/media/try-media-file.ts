import { isDiskFull } from '../../storage/disk-full'
import { debugLogger } from '../../utils/logger'

/** One file that can't be copied keeps none of the others back. A full disk keeps all back. */
export async function tryMediaFile<Result>(work: () => Promise<Result>): Promise<Result | null> {
  try {
    return await work()
  } catch (error) {
    if (isDiskFull(error)) throw error
    debugLogger.backup('warn', 'A picture or song could not be copied', error)
    return null
  }
}
