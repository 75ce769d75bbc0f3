/*
 * Keeps the stage in step with the document, tools, settings, viewport and marks. A change in a
 * store requests a frame, and the frame redraws the map layer where it is stale and the overlay
 * when one of its inputs differs. The land is painted into a separate picture, asynchronously;
 * until that is done, the overlay shows the strokes. Assets that arrive late mark areas as stale
 * and so lead to another frame.
 */
import { drawMap } from '../drawing/draw-map'
import type { PinMarker } from '../drawing/draw-pins'
import { type RegionFocus, withConceptNames } from '../drawing/draw-regions'
import { loadMapFonts } from '../drawing/fonts'
import { loadPinIconImage } from '../drawing/pin-icons'
import { drawRegionNames } from '../drawing/region-names'
import { cachedNames } from '../editing/map-editor'
import { type Box, grown, unionOf } from '../geometry/points'
import type { Dab, Land, Stroke } from '../land/land'
import { LandPicture } from '../land/land-picture'
import type { MapEditorState, TerrainStyle } from '../state/map-state'
import { changedArea } from './changed-area'
import { drawDabs, drawOverlay } from './draw-overlay'
import type { Stage } from './stage'
import { markersOf, regionNamesOf, type Surface } from './surface'

/** Draws a map onto its stage, at most once a frame and only what has changed. */
export class MapRenderer {
  private readonly picture: LandPicture
  /**
   * Ends the store subscriptions, one function for each store.
   */
  private readonly stops: (() => void)[]
  /**
   * Set while a frame is waiting, `undefined` otherwise.
   */
  private frameRequest: number | undefined
  private isStopped = false

  /**
   * What the last frame drew, against which the next one is compared.
   */
  private drawnState: MapEditorState | undefined
  private drawnFocus = ''
  private drawnOverlay: readonly unknown[] = []
  /**
   * Areas to redraw for reasons that comparing two states does not show, such as a loaded image.
   * `drawLayers` empties it.
   */
  private staleAreas: (Box | 'all')[] = []

  private baseImage: HTMLImageElement | undefined
  /**
   * The land and style of the latest update that was started, whether or not it has ended.
   */
  private pictured: { readonly land: Land; readonly style: TerrainStyle } | undefined
  private isPicturing = false
  /** Strokes that the overlay shows until the land picture has them; `true` once they are finished. */
  private readonly wetStrokes = new Map<Stroke, boolean>()
  /**
   * Loads that already have a redraw attached, so that meeting the same promise again does not add
   * another.
   */
  private readonly pinIcons = new Set<Promise<void>>()

  constructor(
    private readonly surface: Surface,
    private readonly stage: Stage,
  ) {
    const { document, tools, settings, viewport, marks } = surface
    this.picture = new LandPicture(document.map.canvas)
    const stores = [document, tools, settings, viewport, marks]
    // `requestFrame` is an arrow function in a field, so it keeps its `this` when the stores call
    // it.
    this.stops = stores.map(store => store.subscribe(this.requestFrame))
    void document.baseImage.then(image => {
      this.baseImage = image
      if (image) this.invalidate('all')
    })
    this.requestFrame()
  }

  /**
   * A frame already requested still fires, and loads may still end; `isStopped` keeps them from
   * drawing.
   */
  stop(): void {
    this.isStopped = true
    for (const stop of this.stops) stop()
  }

  /**
   * With nothing remembered, the comparison in `drawOverlay` fails and the overlay is drawn again.
   */
  redrawOverlay = (): void => {
    this.drawnOverlay = []
    this.requestFrame()
  }

  /**
   * Draws the new dabs at once on top of the overlay, without waiting for a frame. The stroke is
   * remembered because a full redraw of the overlay has to bring back all its dabs.
   */
  showDabs(stroke: Stroke, dabs: readonly Dab[]): void {
    const { overlay } = this.stage
    this.wetStrokes.set(stroke, false)
    this.stage.draw(overlay, () => drawDabs(overlay, this.surface.document.map, stroke.fill, dabs))
  }

  /**
   * The stroke stays on the overlay after this. It is marked as finished before it is painted, so
   * that the land update that follows can take it off.
   */
  finishStroke(stroke: Stroke): void {
    this.wetStrokes.set(stroke, true)
    this.surface.document.paint(stroke)
  }

  private requestFrame = (): void => {
    // Requests made before the frame runs share it. The field is cleared before drawing, so a
    // change made while drawing gets a frame of its own.
    this.frameRequest ??= requestAnimationFrame(() => {
      this.frameRequest = undefined
      if (!this.isStopped) this.drawFrame()
    })
  }

  private invalidate(area: Box | 'all'): void {
    this.staleAreas.push(area)
    this.redrawOverlay()
  }

  private drawFrame(): void {
    const { document, viewport } = this.surface
    const state = withConceptNames(document.map, cachedNames(this.surface).concept)
    if (state.layers !== this.drawnState?.layers) this.loadAssets(state)
    // Not awaited, but its part up to the first wait runs now. It must come before `drawLayers`,
    // so that the plain land of the first update is drawn in this same frame.
    void this.updateLandPicture()
    const isViewNew = this.stage.show(state.view, viewport.get())
    this.drawLayers(state, isViewNew)
    this.drawOverlay(state, isViewNew)
  }

  private drawLayers(state: MapEditorState, isViewNew: boolean): void {
    const { stage, surface } = this
    const regionFocus = this.regionFocus(state)
    // `regionFocus` returns a new object each time, so it is compared as text.
    const focus = JSON.stringify(regionFocus)
    const isAllStale = isViewNew || focus !== this.drawnFocus
    const changed = isAllStale || !this.drawnState ? 'all' : changedArea(this.drawnState, state)
    const stale = [...this.staleAreas, ...(changed ? [changed] : [])]
    this.drawnState = state
    this.drawnFocus = focus
    this.staleAreas = []
    if (stale.length === 0) return

    // Two screen pixels, in map units: 4 at zoom 0.5. Partial areas are widened by it, and
    // `drawMap` gets an area wider by the same again, so that what lies just across the edge is
    // included.
    const slack = 2 / state.view.zoom
    const area = stale.includes('all') ? stage.area : grown(unionOf(stale as Box[]), slack)
    const { sprites } = surface
    const { baseImage, picture } = this
    const scene = { state, baseImage, land: picture.canvas, sprites, regionFocus }
    stage.draw(stage.map, () => drawMap(stage.map, { ...scene, area: grown(area, slack) }), area)
  }

  /** Leaves out what no region reacts to, so that moving the pointer does not redraw the map. */
  private regionFocus({ layers }: MapEditorState): RegionFocus {
    const { marks, tools } = this.surface
    const hovered = layers.regions.find(({ id }) => id === marks.get().hoveredRegionId)
    const hasAuto = layers.regions.some(({ fillVisibility }) => fillVisibility === 'auto')
    return {
      hoveredId: hovered && hovered.fillVisibility !== 'always' ? hovered.id : null,
      isLayerActive: hasAuto && tools.get().activeMapLayer === 'regions',
    }
  }

  private drawOverlay(state: MapEditorState, isViewNew: boolean): void {
    const { stage, surface } = this
    const { draftPoint, hoveredRegionId, marquee, draggedPin } = surface.marks.get()
    const inputs = [state.layers, state.display, surface.tools.get(), surface.settings.get()]
    const shown = [...inputs, draftPoint, hoveredRegionId, marquee, draggedPin]
    // Inputs are compared by identity, so a store that is changed in place would go unnoticed.
    if (!isViewNew && shown.every((input, at) => input === this.drawnOverlay[at])) return
    this.drawnOverlay = shown

    const context = stage.overlay
    const markers = markersOf(surface)
    this.loadPinIcons(markers)
    const draw = () => {
      // Unfinished and finished strokes alike are drawn first, beneath the names and the marks.
      for (const { fill, dabs } of this.wetStrokes.keys()) drawDabs(context, state, fill, dabs)
      drawRegionNames(context, regionNamesOf(surface, markers))
      drawOverlay({ context, pixel: 1 / state.view.zoom }, surface, markers)
    }
    stage.draw(context, draw, stage.area)
  }

  /**
   * Runs one update at a time. It starts when the land or style is not the pictured one, or when a
   * finished stroke still waits on the overlay.
   */
  private async updateLandPicture(): Promise<void> {
    const { land, map } = this.surface.document
    // Taken before the wait: a stroke finished during the update may not be in the picture yet and
    // must stay on the overlay.
    const finished = [...this.wetStrokes].filter(([, isFinished]) => isFinished)
    const isCurrent = land === this.pictured?.land && map.style === this.pictured?.style
    if (!land || this.isPicturing || (isCurrent && finished.length === 0)) return
    this.isPicturing = true
    // The first update may take a while, so a plain version of the land stands in for it.
    if (!this.pictured) {
      this.picture.showPlain(land)
      this.invalidate('all')
    }
    // Noted before the wait, so that land or style changed during the update counts as new
    // afterwards.
    this.pictured = { land, style: map.style }
    // The flag is cleared even when the update fails; otherwise no further update could start.
    const area = await this.picture.update(land, map.style).finally(() => {
      this.isPicturing = false
    })
    for (const [stroke] of finished) this.wetStrokes.delete(stroke)
    // Either way the next frame looks for what has changed meanwhile.
    if (area) this.invalidate(area)
    else this.redrawOverlay()
  }

  private loadAssets(state: MapEditorState): void {
    const { sprites } = this.surface
    const { icons } = state.layers
    sprites.trim(icons)
    for (const load of [sprites.load(icons.map(({ iconId }) => iconId)), loadMapFonts(state)]) {
      // A load that brought nothing new does not cause a redraw.
      void load.then(isNew => isNew && this.invalidate('all'))
    }
  }

  private loadPinIcons(markers: readonly PinMarker[]): void {
    for (const load of markers.map(({ icon }) => loadPinIconImage(icon))) {
      if (!this.pinIcons.has(load)) void load.then(this.redrawOverlay)
      this.pinIcons.add(load)
    }
  }
}
