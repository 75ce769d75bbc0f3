/*
 * Opens outside web pages in windows of a separate browser, which is started on the first request
 * and shared by later ones. Each page gets a blank window first and is then navigated through a
 * session attached to it. The browser closes once its last page has gone, and the next request
 * starts another.
 */
import { join } from 'node:path'
import { startWindowBrowser, type WindowBrowser } from './browser/window-browser'
import { attachToWindow } from './browser/window-page'
import type { ExternalPageOptions, Rectangle } from './types'

const SIZE = { width: 1280, height: 900 }

/**
 * Web pages from outside live in a browser process and a profile of their own: they share no storage,
 * no secret and no bridge with the program's pages, and get no permission.
 */
export class ExternalPages {
  readonly #userDataFolder: string
  readonly #name: string
  /**
   * Holds the promise rather than the browser, so requests that come during the start wait for the
   * same one.
   */
  #browser: Promise<WindowBrowser> | null = null

  constructor(name: string, userDataFolder: string) {
    this.#name = name
    this.#userDataFolder = userDataFolder
  }

  async open({ url, referrer }: ExternalPageOptions, around: Rectangle): Promise<void> {
    const { protocol, href } = new URL(url)
    // Checked before anything starts, so a `file:` address, for example, is refused without a
    // browser or window.
    if (protocol !== 'http:' && protocol !== 'https:') {
      throw new Error(`Only web pages are opened in a window: ${url}`)
    }
    const { connection, helper } = await this.#start()
    // Centres the window: around an area 1920 wide that begins at 0, x is (1920 - 1280) / 2 = 320.
    // In a narrower area it sticks out equally on both sides.
    const x = Math.round(around.x + (around.width - SIZE.width) / 2)
    const y = Math.round(around.y + (around.height - SIZE.height) / 2)
    // Starting blank leaves the real address to `Page.navigate`, which can pass the referrer along
    // and reports a failed load.
    const { windowId } = await helper.openWindow('about:blank', { x, y, ...SIZE })
    const { session } = await attachToWindow(connection, windowId)
    const { errorText } = await session.send('Page.navigate', {
      url: href,
      ...(referrer && { referrer, referrerPolicy: 'unsafeUrl' }),
    })
    if (!errorText) return
    session.tell('Page.close')
    throw new Error(`${href} could not be loaded: ${errorText}`)
  }

  async close(): Promise<void> {
    // A start that failed leaves nothing to close, so its error is dropped here; `open` has
    // already passed it on.
    const browser = await this.#browser?.catch(() => null)
    await browser?.close()
  }

  async #start(): Promise<WindowBrowser> {
    this.#browser ??= startExternalBrowser(this.#name, this.#userDataFolder)
    try {
      const browser = await this.#browser
      browser.ended.then(() => {
        this.#browser = null
      })
      return browser
    } catch (error) {
      // Forgetting the failed start lets the next request try again instead of getting the same
      // rejection.
      this.#browser = null
      throw error
    }
  }
}

async function startExternalBrowser(name: string, userDataFolder: string): Promise<WindowBrowser> {
  const browser = await startWindowBrowser({
    name,
    profileFolder: join(userDataFolder, 'external-pages'),
  })
  const session = browser.connection.browser
  await Promise.all([
    // an empty list grants no permission at all
    session.send('Browser.grantPermissions', { permissions: [] }),
    session.send('Browser.setDownloadBehavior', { behavior: 'deny' }),
  ])
  // Targets other than pages can be destroyed too, so the remaining ones are looked up each time
  // and the browser closes only when no page is among them.
  session.on('Target.targetDestroyed', async () => {
    const { targetInfos } = await session.send('Target.getTargets')
    const isLast = !targetInfos.some(({ type }: { type: string }) => type === 'page')
    if (isLast) await browser.close()
  })
  return browser
}
