import { openSqliteDatabase } from '@main/db/open-database'
import { type Installation, isOnTrial } from './installation'

/**
 * These modules were compiled where the release was made, maybe for a newer system than this one. A
 * version on trial loads them first, while the launcher can still go back.
 */
export async function tryNativeModules(installation: Installation | null): Promise<void> {
  if (!isOnTrial(installation)) return
  openSqliteDatabase(':memory:').close()
  await import('@main/sync/format/zstd')
}
