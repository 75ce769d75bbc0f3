import { notifyListeners } from './save-entries'

/** Rejects a held save once the database has been replaced: its text belongs to the old one. */
export class EditorSaveHeldError extends Error {
  override readonly name = 'EditorSaveHeldError'

  constructor() {
    super('Editor save was held while the database was replaced')
  }
}

let hold: Promise<void> | undefined

export const currentHold = () => hold

let pause: Promise<unknown> | undefined

/** A save may start once this has resolved; undefined if it may start now. */
export const whenSavesMayStart = () => hold ?? pause?.then(currentHold)

/** Runs `during` while no save starts. The writer can go on typing. */
export async function pauseEditorSaves<Result>(during: () => Promise<Result>): Promise<Result> {
  const running = during()
  const ended = Promise.allSettled([pause, running])
  pause = ended
  void ended.then(() => {
    if (pause === ended) pause = undefined
  })
  return running
}

/**
 * Makes every save that starts from now on wait. Returns a function that lets them go on, or with false
 * makes each of them fail.
 */
export function holdEditorSaves(): (mayGoOn: boolean) => void {
  if (hold) throw new Error('Editor saves are already held')
  let settle = (_mayGoOn: boolean) => {}
  const taken = new Promise<void>((resolve, reject) => {
    settle = mayGoOn => (mayGoOn ? resolve() : reject(new EditorSaveHeldError()))
  })
  // Without a waiting save, nothing else would handle the rejection.
  taken.catch(() => {})
  hold = taken
  notifyListeners()
  return mayGoOn => {
    if (hold !== taken) return
    hold = undefined
    settle(mayGoOn)
    notifyListeners()
  }
}
