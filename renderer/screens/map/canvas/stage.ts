import { clamp } from '@shared/utils/clamp'
import { type Box, boundsOf, boxOf, grown, type Size } from '../geometry/points'
import { type MapView, toMap, toScreen } from '../geometry/view'

/** The share of the margin that a pan may use up before the map is redrawn. */
const REDRAW_FRACTION = 0.9

/**
 * The two canvases, one for the map and one for the overlay. They reach beyond the viewport by a
 * margin, so that a short pan only shifts them.
 */
export class Stage {
  readonly map: CanvasRenderingContext2D
  readonly overlay: CanvasRenderingContext2D
  private readonly element = document.createElement('div')
  private viewport: Size = { width: 1, height: 1 }
  private margin = 0
  private dpr = 1
  /** The view that the canvases are drawn for. */
  private view: MapView = { zoom: 0, panX: 0, panY: 0 }

  constructor(parent: HTMLElement) {
    const addCanvas = () => this.element.appendChild(document.createElement('canvas'))
    this.map = addCanvas().getContext('2d')!
    this.overlay = addCanvas().getContext('2d')!
    this.element.className = 'map-stage'
    parent.prepend(this.element)
  }

  remove(): void {
    this.element.remove()
  }

  /** Returns whether everything has to be drawn again. */
  show(view: MapView, viewport: Size): boolean {
    const isResized = viewport !== this.viewport || this.dpr !== Math.max(1, devicePixelRatio)
    if (isResized) this.resize(viewport)
    const shift = Math.max(
      Math.abs(view.panX - this.view.panX),
      Math.abs(view.panY - this.view.panY),
    )
    const isStale =
      isResized || view.zoom !== this.view.zoom || shift > this.margin * REDRAW_FRACTION
    if (isStale) this.view = view
    this.element.style.translate = `${view.panX - this.view.panX}px ${view.panY - this.view.panY}px`
    return isStale
  }

  /** The part of the map that the canvases cover. */
  get area(): Box {
    const { x, y, width, height } = grown(boxOf(this.viewport), this.margin)
    return boundsOf([toMap({ x, y }, this.view), toMap({ x: x + width, y: y + height }, this.view)])
  }

  /** Runs `draw` in map pixels. With `area`, clears that part of the map first and draws only there. */
  draw(context: CanvasRenderingContext2D, draw: () => void, area?: Box): void {
    const { dpr, margin } = this
    const zoom = this.view.zoom * dpr
    const [panX, panY] = [(this.view.panX + margin) * dpr, (this.view.panY + margin) * dpr]
    context.save()
    if (area) {
      // On whole device pixels: an antialiased clip would leave a seam.
      const { x, y } = toScreen(area, { zoom, panX, panY })
      const [width, height] = [Math.ceil(area.width * zoom) + 1, Math.ceil(area.height * zoom) + 1]
      context.beginPath()
      context.rect(Math.floor(x), Math.floor(y), width, height)
      context.clip()
      context.clearRect(0, 0, context.canvas.width, context.canvas.height)
    }
    context.setTransform(zoom, 0, 0, zoom, panX, panY)
    draw()
    context.restore()
  }

  private resize(viewport: Size): void {
    this.viewport = viewport
    this.dpr = Math.max(1, devicePixelRatio)
    this.margin = Math.round(clamp(0.5 * Math.max(viewport.width, viewport.height), 128, 512))
    const { x, y, width, height } = grown(boxOf(viewport), this.margin)
    const box = { left: `${x}px`, top: `${y}px`, width: `${width}px`, height: `${height}px` }
    Object.assign(this.element.style, box)
    for (const { canvas } of [this.map, this.overlay]) {
      canvas.width = Math.round(width * this.dpr)
      canvas.height = Math.round(height * this.dpr)
    }
  }
}
