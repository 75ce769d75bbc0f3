import { rm } from 'node:fs/promises'
import { setTimeout as sleep } from 'node:timers/promises'

const TRIES = 300

/** Removes a folder that a browser has used: its helpers may write there for a moment after its end. */
export async function removeProfile(folder: string): Promise<void> {
  for (let tries = 1; ; tries += 1) {
    try {
      return await rm(folder, { recursive: true, force: true })
    } catch (error) {
      if (tries === TRIES) throw error
      await sleep(100)
    }
  }
}
