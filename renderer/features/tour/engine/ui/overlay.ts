/*
 * Draws the dark overlay as a single SVG path with holes for the stage and the allowed elements.
 * `drawOverlay` creates the SVG on first use and keeps the path and the latest stage in `state`,
 * from which `redrawOverlay` can repeat the drawing when only the allowed elements have changed.
 */
import { isCentreElement } from '../find-element'
import type { StageRect, WaymarkEngine } from '../types'
import { getLayerHost, moveIntoHost } from './layer-host'
import { buildAllowedHolesPath, buildOverlayPath } from './overlay-path'

const SVG = 'http://www.w3.org/2000/svg'

/** What the overlay leaves open for an element. */
export function stageOf({ config }: WaymarkEngine, element: Element): StageRect {
  const { x, y, width, height } = element.getBoundingClientRect()
  // With a padding of 10, an element at x 100 and 50 wide gets a stage at x 90 and 70 wide.
  const padding = isCentreElement(element) ? 0 : config.stagePadding
  return {
    x: x - padding,
    y: y - padding,
    width: width + 2 * padding,
    height: height + 2 * padding,
  }
}

/** Darkens the window around `stage`. */
export function drawOverlay(engine: WaymarkEngine, stage: StageRect): void {
  const { state, config } = engine
  const path = state.overlay ?? createOverlay(engine)
  const window = { width: innerWidth, height: innerHeight }
  const allowed = (state.allowedElements ?? []).map(element => element.getBoundingClientRect())
  state.overlay = path
  state.stage = stage
  // Checked on each drawing, because the element may now lie in an open dialog, or no longer in
  // one.
  if (state.activeElement) moveIntoHost(path.ownerSVGElement!, getLayerHost(state.activeElement))
  path.ownerSVGElement!.setAttribute('viewBox', `0 0 ${window.width} ${window.height}`)
  path.setAttribute(
    'd',
    buildOverlayPath(window, stage, config.stageRadius) +
      buildAllowedHolesPath(stage, allowed, config.stageRadius),
  )
}

export const redrawOverlay = (engine: WaymarkEngine) => {
  if (engine.state.stage) drawOverlay(engine, engine.state.stage)
}

function createOverlay({ config }: WaymarkEngine): SVGPathElement {
  const svg = document.createElementNS(SVG, 'svg')
  const path = document.createElementNS(SVG, 'path')
  svg.setAttribute('class', 'waymark-overlay waymark-overlay-animated')
  svg.setAttribute('aria-hidden', 'true')
  svg.setAttribute('preserveAspectRatio', 'xMinYMin slice')
  // A hole stays a hole whichever way its outline runs, but two that overlap would cancel each
  // other out.
  path.setAttribute('fill-rule', 'evenodd')
  path.style.fill = config.overlayColor || 'rgb(0,0,0)'
  path.style.opacity = String(config.overlayOpacity)
  // The SVG is still detached here. Callers reach it through the path's `ownerSVGElement`, and
  // `drawOverlay` attaches it once there is an active element.
  svg.append(path)
  return path
}
