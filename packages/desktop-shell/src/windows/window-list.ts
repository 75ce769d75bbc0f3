import { join } from 'node:path'
import { setImmediate as nextTurn, setTimeout as sleep } from 'node:timers/promises'
import { startWindowBrowser, type WindowBrowser } from '../browser/window-browser'
import { attachToWindow } from '../browser/window-page'
import type { LoopbackServer } from '../server/loopback-server'
import { system } from '../system/system'
import type { PageGone, Rectangle, RequestListener, WindowOptions } from '../types'
import type { DisplayList } from './display-list'
import { replaceFileChooser } from './file-chooser'
import { BrowserWindow } from './window'

export type WindowListOptions = {
  readonly name: string
  readonly userDataFolder: string
  readonly server: LoopbackServer
  readonly requests: ReadonlyMap<string, RequestListener>
  readonly displays: DisplayList
  readonly allClosed: () => void
  readonly closeCancelled: () => void
}

const LONGEST_LAST_REQUEST_TENTHS = 30

/** The program's windows, and the browser that they all belong to. */
export class WindowList {
  readonly #options: WindowListOptions
  readonly #windows = new Map<string, BrowserWindow>()
  #browser: Promise<WindowBrowser> | null = null
  #opening = 0

  constructor(options: WindowListOptions) {
    this.#options = options
  }

  get all(): readonly BrowserWindow[] {
    return [...this.#windows.values()].filter(window => !window.isDestroyed)
  }

  /** Not while a closed window still has something to store. */
  get isEmpty(): boolean {
    return this.#windows.size === 0
  }

  /** Starts the browser, also when an earlier one has broken down. */
  async start(): Promise<WindowBrowser> {
    this.#browser ??= this.#startBrowser()
    try {
      return await this.#browser
    } catch (error) {
      this.#browser = null
      throw error
    }
  }

  async closeBrowser(): Promise<void> {
    await (await this.#browser)?.close()
  }

  /** The window counts as open from this call on, also while its script is still being read. */
  async open(
    options: WindowOptions,
    bridgeScript: string | Promise<string>,
  ): Promise<BrowserWindow> {
    this.#opening += 1
    // once it is on the list, it can be closed like any other, also while it is being prepared
    const { window, session } = await this.#add(options, bridgeScript).finally(() => {
      this.#opening -= 1
    })
    await window.page.prepare()
    // tests answer for the writer, and have no screen for a dialog
    if (system.replacesFileChooser && process.env.LARKSPINE_E2E_HEADLESS !== '1') {
      await replaceFileChooser(session, this.#options.name)
    }
    if (options.state && options.state !== 'normal') await window.setState(options.state)
    return window
  }

  async #add(options: WindowOptions, script: string | Promise<string>) {
    const bridgeScript = await script
    const { server, requests, displays, closeCancelled } = this.#options
    const { connection, helper, timeZone } = await this.start()
    const bounds = centred(options.bounds, displays.primary.workArea)

    let sendFirstDocument = (_address: string) => {}
    const firstDocument = new Promise<string>(resolve => {
      sendFirstDocument = resolve
    })
    const handle = await helper.openWindow(server.addStart(firstDocument), bounds)
    const { session, targetId } = await attachToWindow(connection, handle.windowId)
    // Until a document brings its title, task bars would show the browser's id for the window.
    session.evaluate(`document.title = ${JSON.stringify(this.#options.name)}`).catch(() => {})
    const closeTarget = () => connection.browser.tell('Target.closeTarget', { targetId })
    const window = new BrowserWindow(
      session,
      targetId,
      handle,
      { bounds, state: 'normal' },
      options,
      helper,
      { server, requests, bridgeScript, timeZone, sendFirstDocument, closeTarget, closeCancelled },
    )
    this.#windows.set(targetId, window)
    return { window, session }
  }

  async #startBrowser(): Promise<WindowBrowser> {
    const { name, userDataFolder, server, displays } = this.#options
    const browser = await startWindowBrowser({
      name,
      profileFolder: join(userDataFolder, 'browser'),
      switches: [
        `--proxy-server=http://127.0.0.1:${server.port}`,
        '--proxy-bypass-list=<-loopback>',
        // tests drive the pages through a port that the browser chooses and writes down
        ...(process.env.LARKSPINE_E2E_DEBUGGING === '1' ? ['--remote-debugging-port=0'] : []),
        ...(process.env.LARKSPINE_DEVTOOLS === '1' ? ['--auto-open-devtools-for-tabs'] : []),
      ],
      listener: {
        windowChanged: windowId =>
          this.all.find(window => window.windowId === windowId)?.readPlaceSoon(),
        displaysChanged: () => displays.refresh(browser.helper).catch(() => {}),
      },
    })
    const { connection, crashDumpsPath, ended } = browser
    await Promise.all([
      displays.refresh(browser.helper),
      connection.browser.send('Storage.setCookies', { cookies: [server.cookie] }),
    ])
    connection.browser.on('Target.targetCrashed', ({ targetId, status, errorCode }) =>
      this.#windows
        .get(targetId)
        ?.page.reportGone({ reason: reasonOf(status), exitCode: errorCode, crashDumpsPath }),
    )
    connection.browser.on('Target.targetDestroyed', ({ targetId }) => this.#forget(targetId))
    ended.then(isInOrder => {
      connection.close()
      return this.#loseBrowser(
        isInOrder ? null : { reason: 'crashed', exitCode: 0, crashDumpsPath },
      )
    })
    return browser
  }

  /** A page may still send its text on `pagehide`, so nothing ends before that is stored. */
  async #forget(targetId: string): Promise<void> {
    const window = this.#windows.get(targetId)
    if (!window || window.page.isDestroyed) return
    window.reportDestroyed()
    await Promise.race([window.page.requestsAreDone(), longestLastRequest()])
    this.#windows.delete(targetId)
    window.reportClosed()
    if (this.isEmpty && this.#opening === 0) this.#options.allClosed()
  }

  /**
   * With the browser all windows have gone. After a crash, listeners get one turn to open a new
   * window before the last one counts as closed.
   */
  async #loseBrowser(crash: PageGone | null): Promise<void> {
    this.#browser = null
    const lost = [...this.#windows.keys()]
    if (crash) {
      for (const window of this.all) window.page.reportGone(crash)
      await nextTurn()
    }
    for (const targetId of lost) this.#forget(targetId)
  }
}

/** In short steps: while the computer sleeps, the request makes no progress either. */
async function longestLastRequest(): Promise<void> {
  for (let tenths = 0; tenths < LONGEST_LAST_REQUEST_TENTHS; tenths += 1) {
    await sleep(100, undefined, { ref: false })
  }
}

function centred(bounds: WindowOptions['bounds'], area: Rectangle): Rectangle {
  const width = Math.min(bounds.width, area.width)
  const height = Math.min(bounds.height, area.height)
  return {
    x: bounds.x ?? area.x + Math.round((area.width - width) / 2),
    y: bounds.y ?? area.y + Math.round((area.height - height) / 2),
    width,
    height,
  }
}

function reasonOf(status: string): PageGone['reason'] {
  if (status === 'normal') return 'clean-exit'
  if (status === 'killed') return 'killed'
  return status.includes('oom') ? 'oom' : 'crashed'
}
