import { notifyListeners } from './save-entries'
import { whenSavesMayStart } from './save-hold'

/** The last save in the queue of each document, until it has ended. */
const lastSaves = new Map<string, Promise<unknown>>()

/** Whether a save runs or waits for the key, or for any document when no key is given. */
export const isSaveRunning = (key?: string) =>
  key === undefined ? lastSaves.size > 0 : lastSaves.has(key)

export const lastSaveOf = (key: string) => lastSaves.get(key)

/**
 * Runs the saves of a document one after another, whether the earlier ones succeed or fail. They wait while
 * the database is being replaced.
 */
export async function runInTurn<Result>(key: string, save: () => Promise<Result>): Promise<Result> {
  const running = Promise.allSettled([lastSaves.get(key)])
    .then(whenSavesMayStart)
    .then(save)
  // Before anything is awaited, so that whoever waits for saves from now on waits for this one.
  lastSaves.set(key, running)
  notifyListeners()
  try {
    return await running
  } finally {
    if (lastSaves.get(key) === running) lastSaves.delete(key)
    notifyListeners()
  }
}
