import { isDeepStrictEqual } from 'node:util'
import type { Session } from '../browser/protocol'
import type { WindowHandle, WindowHelper, WindowPlace } from '../browser/window-helper'
import { EventSource } from '../events'
import type { Rectangle, ShellWindow, Size, WindowEvents, WindowState } from '../types'
import { BrowserPage, type PageSurroundings } from './page'

export type WindowLimits = {
  readonly minSize?: Size
  readonly isFixedSize?: boolean
}

export type WindowSurroundings = Pick<
  PageSurroundings,
  'server' | 'requests' | 'bridgeScript' | 'timeZone' | 'sendFirstDocument' | 'closeTarget'
> & {
  /** A close was held or refused, so a quit that asked for it is over. */
  readonly closeCancelled: () => void
}

const SETTLING_MS = 100

export class BrowserWindow extends EventSource<WindowEvents> implements ShellWindow {
  readonly page: BrowserPage
  readonly windowId: number
  isDestroyed = false
  isFocused = false
  state: WindowState
  bounds: Rectangle
  normalBounds: Rectangle

  readonly #tabId: number
  readonly #helper: WindowHelper
  readonly #limits: WindowLimits
  readonly #surroundings: WindowSurroundings
  #lastPlace: WindowPlace
  #placeTimer: NodeJS.Timeout | undefined

  constructor(
    session: Session,
    mainFrameId: string,
    { windowId, tabId }: WindowHandle,
    place: WindowPlace,
    limits: WindowLimits,
    helper: WindowHelper,
    surroundings: WindowSurroundings,
  ) {
    super()
    this.windowId = windowId
    this.#tabId = tabId
    this.#helper = helper
    this.#limits = limits.isFixedSize ? { ...limits, minSize: place.bounds } : limits
    this.#surroundings = surroundings
    this.#lastPlace = place
    this.state = place.state
    this.bounds = place.bounds
    this.normalBounds = place.bounds
    this.page = new BrowserPage(session, mainFrameId, {
      ...surroundings,
      zoom: factor => this.#helper.zoomTab(this.#tabId, factor),
      focusChanged: isFocused => this.#setFocused(isFocused),
      closeAsked: () => this.close(),
      unloadRefused: () => {
        this.#surroundings.closeCancelled()
        this.page.emit('unloadRefused', { closeAnyway: () => this.destroy() })
      },
    })
  }

  async setBounds(bounds: Rectangle): Promise<void> {
    await this.#helper.updateWindow(this.windowId, bounds)
    this.readPlaceSoon()
  }

  async setState(state: WindowState): Promise<void> {
    this.state = state
    await this.#helper.updateWindow(this.windowId, { state })
    this.readPlaceSoon()
  }

  async focus(): Promise<void> {
    const { state } = await this.#helper.placeOfWindow(this.windowId)
    if (state === 'minimized') await this.setState('normal')
    await this.#helper.updateWindow(this.windowId, { focused: true })
  }

  close(): void {
    if (this.isDestroyed) return
    let isHeld = false
    this.emit('close', {
      hold: () => {
        isHeld = true
      },
    })
    if (isHeld) this.#surroundings.closeCancelled()
    else this.page.close().catch(() => {})
  }

  /** Nobody may wait for its page from here on: it is on its way out. */
  destroy(): void {
    if (this.isDestroyed) return
    this.isDestroyed = true
    this.page.closeAtOnce().catch(() => {})
  }

  /**
   * Bounds change in bursts, and a window that is being maximized shows its new size before its new
   * state. What counts is how it is when all is quiet.
   */
  readPlaceSoon(): void {
    clearTimeout(this.#placeTimer)
    this.#placeTimer = setTimeout(() => this.#readPlace().catch(() => {}), SETTLING_MS)
  }

  async #readPlace(): Promise<void> {
    const place = await this.#helper.placeOfWindow(this.windowId)
    this.bounds = place.bounds
    this.state = place.state
    if (isDeepStrictEqual(place, this.#lastPlace)) return
    this.#lastPlace = place
    if (place.state === 'normal') {
      this.normalBounds = place.bounds
      this.#keepLimits(place.bounds)
    }
    this.emit('changed', undefined)
  }

  reportDestroyed(): void {
    this.isDestroyed = true
    this.#setFocused(false)
    this.page.reportDestroyed()
  }

  reportClosed(): void {
    this.emit('closed', undefined)
  }

  #setFocused(isFocused: boolean): void {
    if (this.isFocused === isFocused) return
    this.isFocused = isFocused
    // the only sign of a window that comes back from the task bar
    if (isFocused) this.readPlaceSoon()
    this.emit(isFocused ? 'focus' : 'blur', undefined)
  }

  /** The browser has no smallest size for its windows, so a size that is too small is set back. */
  #keepLimits({ width, height }: Rectangle): void {
    const { minSize, isFixedSize } = this.#limits
    if (!minSize) return
    const size = {
      width: isFixedSize ? minSize.width : Math.max(width, minSize.width),
      height: isFixedSize ? minSize.height : Math.max(height, minSize.height),
    }
    if (size.width === width && size.height === height) return
    this.#helper.updateWindow(this.windowId, size).catch(() => {})
  }
}
