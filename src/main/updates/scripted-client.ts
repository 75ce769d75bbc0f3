import { setTimeout as sleep } from 'node:timers/promises'
import { testSwitch } from '@main/utils/test-switch'
import type { UpdateClient } from './update-client'

const SIZE = 50 * 1024 * 1024

/** For tests of the pages: a checkout has no feed. Null unless a scenario is named. */
export function findScriptedClient(): UpdateClient | null {
  const scenario = testSwitch('LARKSPINE_E2E_UPDATER_SCENARIO')
  if (scenario !== 'available' && scenario !== 'none' && scenario !== 'error') return null
  return {
    async check() {
      await sleep(75)
      if (scenario === 'error') throw new Error('E2E simulated update error')
      if (scenario === 'none') return null
      const version = testSwitch('LARKSPINE_E2E_UPDATER_VERSION') ?? '9.9.9'
      return {
        version,
        releaseNotes: 'E2E simulated update',
        releaseDate: new Date().toISOString(),
        size: SIZE,
      }
    },
    async download(onProgress) {
      await sleep(50)
      onProgress({ bytesPerSecond: 1_000_000, percent: 100, transferred: SIZE, total: SIZE })
      await sleep(25)
    },
  }
}
