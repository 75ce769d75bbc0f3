import { notifyListeners } from './save-entries'

/** The text of a held save belonged to a database that is no longer there. */
export class EditorSaveHeldError extends Error {
  override readonly name = 'EditorSaveHeldError'

  constructor() {
    super('Editor save was held while the database was replaced')
  }
}

let hold: Promise<void> | undefined

export const currentHold = () => hold

let pause: Promise<unknown> | undefined

/** What a save has to wait for before it may start, if anything. */
export const whenSavesMayStart = () => hold ?? pause?.then(currentHold)

/** Makes saves wait for a moment in which the writer may go on typing. */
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
