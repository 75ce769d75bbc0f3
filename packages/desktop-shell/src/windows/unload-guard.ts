import { setTimeout as sleep } from 'node:timers/promises'
import type { Session } from '../browser/protocol'

type GuardListener = {
  /** The writer, or the system, wants the window closed. The page is fully alive meanwhile. */
  readonly closeAsked: () => void
  /** The page was asked and has something to keep. */
  readonly refusedByPage: () => void
}

const LONGEST_HEARING_MS = 500

/**
 * Decides whether a page may unload. The script in the page objects to every unload, the browser then
 * asks whether to leave, and that question is answered here before anybody sees it. So a click on the
 * window's close button becomes a request that the program can grant later.
 */
export class UnloadGuard {
  readonly #session: Session
  readonly #listener: GuardListener
  #rule: 'keep' | 'askPage' | 'leave' = 'keep'
  #isNavigating = false

  constructor(session: Session, mainFrameId: string, listener: GuardListener) {
    this.#session = session
    this.#listener = listener
    session.on('Page.javascriptDialogOpening', ({ type }) => {
      if (type === 'beforeunload') this.#decide().catch(() => {})
    })
    for (const event of ['Page.frameRequestedNavigation', 'Page.frameStartedNavigating']) {
      session.on(event, ({ frameId }) => {
        if (frameId === mainFrameId) this.#isNavigating = true
      })
    }
    session.on('Page.navigatedWithinDocument', ({ frameId }) => {
      if (frameId === mainFrameId) this.#isNavigating = false
    })
    session.on('Page.frameNavigated', ({ frame }) => {
      if (frame.id !== mainFrameId) return
      this.#isNavigating = false
      this.#rule = 'keep'
      // a document that nobody has touched is closed without any question, so each is touched once
      session.tell('Runtime.evaluate', { expression: 'undefined', userGesture: true })
    })
  }

  /** The next unload goes ahead unless the page itself objects. */
  askPage(): void {
    this.#rule = 'askPage'
  }

  /** The next unload goes ahead. */
  leave(): void {
    this.#rule = 'leave'
  }

  async #decide(): Promise<void> {
    const rule = this.#rule
    const isClosing = !this.#isNavigating
    this.#isNavigating = false
    if (rule === 'askPage') this.#rule = 'keep'
    await this.#session.send('Page.handleJavaScriptDialog', { accept: rule === 'leave' })
    if (rule !== 'leave') await this.#pageHasHeard()
    if (rule === 'askPage') this.#listener.refusedByPage()
    if (rule === 'keep' && isClosing) this.#listener.closeAsked()
  }

  /**
   * Until a page knows that its close was refused, the browser overhears every other wish to close it.
   * A page that hangs or has crashed is not waited for.
   */
  async #pageHasHeard(): Promise<void> {
    await Promise.race([
      this.#session.send('Runtime.evaluate', { expression: 'undefined' }).catch(() => {}),
      sleep(LONGEST_HEARING_MS, undefined, { ref: false }),
    ])
  }
}
