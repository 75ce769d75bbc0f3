import { mkdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import type { Display, Rectangle, Size, WindowState } from '../types'
import { refuseFullDisk } from './full-disk'
import type { Connection, Session } from './protocol'

const MANIFEST = {
  manifest_version: 3,
  name: 'Larkspine windows',
  version: '1.0',
  permissions: ['system.display', 'tabs'],
  background: { service_worker: 'worker.js' },
}

export type WindowHandle = { readonly windowId: number; readonly tabId: number }

export type WindowPlace = { readonly bounds: Rectangle; readonly state: WindowState }

export type WindowChange = Partial<Rectangle> & {
  readonly state?: WindowState
  readonly focused?: boolean
}

type HelperEvent =
  { readonly type: 'window'; readonly windowId: number } | { readonly type: 'displays' }

type BrowserWindow = {
  readonly left: number
  readonly top: number
  readonly width: number
  readonly height: number
  readonly state: string
}

type ZoomSettings = { readonly scope: 'per-origin' | 'per-tab' }

export type HelperListener = {
  /** The window has other bounds. Its new state may not be known yet. */
  readonly windowChanged?: (windowId: number) => void
  readonly displaysChanged?: () => void
}

/**
 * The browser lets its extensions do with windows and displays what it offers nobody else: open plain
 * windows without its own controls, place them, hear when they move, zoom them. So the shell brings an
 * empty extension and speaks for it.
 */
export class WindowHelper {
  readonly #worker: Session
  #zooming = Promise.resolve()

  private constructor(worker: Session) {
    this.#worker = worker
  }

  static async install(
    connection: Connection,
    folder: string,
    listener: HelperListener,
  ): Promise<WindowHelper> {
    await mkdir(folder, { recursive: true })
    await writeFile(join(folder, 'manifest.json'), JSON.stringify(MANIFEST))
    await writeFile(join(folder, 'worker.js'), '')
    const { id } = await connection.browser.send('Extensions.loadUnpacked', { path: folder })
    const worker = await attachToWorker(connection, `chrome-extension://${id}/`, folder)
    worker.on('Runtime.bindingCalled', ({ payload }) => {
      const event = JSON.parse(payload) as HelperEvent
      if (event.type === 'displays') listener.displaysChanged?.()
      else listener.windowChanged?.(event.windowId)
    })
    await worker.send('Runtime.enable')
    await worker.send('Runtime.addBinding', { name: 'tell' })
    await worker.evaluate(`
      chrome.windows.onBoundsChanged.addListener(({ id }) =>
        tell(JSON.stringify({ type: 'window', windowId: id })))
      chrome.system.display.onDisplayChanged.addListener(() =>
        tell(JSON.stringify({ type: 'displays' })))`)
    return new WindowHelper(worker)
  }

  /** A plain window with the system's frame and nothing of the browser's. */
  async openWindow(url: string, { x, y, width, height }: Rectangle): Promise<WindowHandle> {
    const options = { type: 'popup', focused: true, url, left: x, top: y, width, height }
    return this.#call(
      'chrome.windows.create',
      [options],
      '({ id, tabs: [tab] }) => ({ windowId: id, tabId: tab.id })',
    )
  }

  async updateWindow(windowId: number, { x, y, state, ...rest }: WindowChange): Promise<void> {
    const change = { ...rest, left: x, top: y, state: state?.toLowerCase() }
    await this.#call('chrome.windows.update', [windowId, change], '() => null')
  }

  async placeOfWindow(windowId: number): Promise<WindowPlace> {
    return placeOf(await this.#call('chrome.windows.get', [windowId], 'window => window'))
  }

  /** Only this tab is zoomed; by itself the browser would zoom every page of the same address. */
  zoomTab(tabId: number, factor: number): Promise<void> {
    const zoom = () => this.#zoomTab(tabId, factor)
    this.#zooming = this.#zooming.then(zoom, zoom)
    return this.#zooming
  }

  async #zoomTab(tabId: number, factor: number): Promise<void> {
    await this.#call('chrome.tabs.setZoomSettings', [tabId, { scope: 'per-tab' }], '() => null')
    await this.#call('chrome.tabs.setZoom', [tabId, factor], '() => null')
    const settings = await this.#call<ZoomSettings>(
      'chrome.tabs.getZoomSettings',
      [tabId],
      'it => it',
    )
    // A new document takes the tab back to the zoom of its address. The browser keeps that one for good,
    // and a window at 100 % would come up with it at the next start.
    if (settings.scope === 'per-origin')
      await this.#call('chrome.tabs.setZoom', [tabId, 0], '() => null')
  }

  async displays(): Promise<readonly (Display & { readonly isPrimary: boolean })[]> {
    type Area = Size & { readonly left: number; readonly top: number }
    type Unit = { id: string; isPrimary: boolean; bounds: Area; workArea: Area; scale: number }
    const areaOf = ({ left: x, top: y, width, height }: Area): Rectangle => ({
      x,
      y,
      width,
      height,
    })
    const units = await this.#call<readonly Unit[]>(
      'chrome.system.display.getInfo',
      [],
      `units => units.filter(unit => unit.isEnabled).map(unit => ({ ...unit, modes: [],
        scale: unit.modes.find(mode => mode.isSelected)?.deviceScaleFactor ?? 1 }))`,
    )
    return units.map(({ id, isPrimary, bounds, workArea, scale }) => ({
      id: Number(id),
      isPrimary,
      bounds: areaOf(bounds),
      workArea: areaOf(workArea),
      scaleFactor: scale,
    }))
  }

  #call<Result>(method: string, args: readonly unknown[], pick: string): Promise<Result> {
    const list = args.map(argument => JSON.stringify(argument)).join(', ')
    return this.#worker.evaluate(`${method}(${list}).then(${pick})`)
  }
}

function placeOf({ left: x, top: y, width, height, state }: BrowserWindow): WindowPlace {
  const isFullScreen = state.endsWith('fullscreen')
  return {
    bounds: { x, y, width, height },
    state: isFullScreen ? 'fullScreen' : (state as WindowState),
  }
}

const LONGEST_START_MS = 60_000
/** A worker that can't write its files never answers, not even once there is room on the disk again. */
const LONGEST_ANSWER_MS = 10_000

/** The worker starts a moment after its extension, and has its tools a moment after that. */
async function attachToWorker(
  connection: Connection,
  address: string,
  folder: string,
): Promise<Session> {
  for (const deadline = Date.now() + LONGEST_START_MS; Date.now() < deadline; await sleep(5)) {
    const { targetInfos } = await connection.browser.send('Target.getTargets')
    const worker = targetInfos.find(
      (target: { type: string; url: string }) =>
        target.type === 'service_worker' && target.url.startsWith(address),
    )
    if (!worker) continue
    const session = await connection.attach(worker.targetId).catch(() => null)
    const isReady = await Promise.race([
      session?.evaluate('Boolean(globalThis.chrome?.windows)').catch(() => false),
      sleep(LONGEST_ANSWER_MS, null, { ref: false }),
    ])
    if (isReady === null) await refuseFullDisk(folder)
    if (session && isReady) return session
    if (session) connection.browser.tell('Target.detachFromTarget', { sessionId: session.id })
  }
  throw new Error('The browser did not start the part that opens windows')
}
