/*
 * Keeps a story's layout, zoom and focus together and turns their changes into frames on one
 * canvas. Calls from outside only update state and ask for a frame; the frame itself then moves
 * the simulation, fades the focus, fits the view, paints, and asks for another while anything is
 * unfinished. New content keeps the layout unless it could move nodes, but gets a new scene either
 * way. The zoom is owned outside: a fit is handed to `setZoom` and takes effect here only once it
 * comes back through `zoomed`.
 */
import type { GraphSettings } from '@shared/planning/graph-preferences'
import { clamp } from '@shared/utils/clamp'
import { type ZoomTransform, zoomIdentity } from 'd3-zoom'
import { boundsOf, boxAround, type Point, type Size } from '../../graphs/box'
import { fitTransform } from '../../graphs/fit-transform'
import {
  createStoryLayout,
  findNodeAt,
  type PlacedNode,
  type StoryLayout,
} from '../layout/story-layout'
import type { ShownStory } from '../model/story-graph-model'
import { drawGraphCanvas, type Frame } from './draw-graph'
import type { GraphColors } from './graph-colors'
import { createScene, type Scene } from './scene'

export const MIN_SCALE = 0.1

/** Room for the labels and the buttons around the graph. */
const FIT_MARGIN = { width: 128, height: 80 }
const FOCUS_FADE_MS = 100
const REHEAT = 0.25
const DRAG_HEAT = 0.2
/** How long the simulation may work before the first frame, and in a frame that shows no step. */
const HEAD_START_MS = 40
const SLICE_MS = 10

export type StageContent = {
  readonly story: ShownStory
  readonly settings: GraphSettings
  readonly colors: GraphColors
  readonly view: Size
  readonly isAnimated: boolean
}

/** Runs the simulation and paints the canvas. Frames are requested only while something changes. */
export class GraphStage {
  private content?: StageContent
  private layout?: StoryLayout
  private scene?: Scene
  private transform = zoomIdentity
  /** The graph is kept in view until the writer pans, zooms or drags. */
  private isFitted = true
  private focusKey?: string
  /** Outlasts the focus while that fades out. */
  private fadingKey?: string
  /**
   * Goes from 0 to 1 as the focus fades in, and back as it fades out.
   */
  private emphasis = 0
  private dragged?: PlacedNode
  private request = 0
  private lastFrameAt = 0
  private fontFamily = ''
  private readonly pictures = new Map<string, HTMLImageElement>()

  constructor(
    private readonly element: HTMLCanvasElement,
    private readonly setZoom: (transform: ZoomTransform) => void,
  ) {}

  show(content: StageContent): void {
    const before = this.content
    this.content = content
    if (!this.layout || !before || movesNodes(before, content)) this.layout = this.layOut(content)
    this.scene = createScene(this.layout, content.settings, content.colors)
    this.fontFamily = getComputedStyle(this.element).fontFamily
    this.requestFrame()
  }

  /**
   * A transform that is not the writer's is only stored. It may be the answer to `setZoom` in the
   * middle of a frame, which paints right after, and it must not end the fitting.
   */
  zoomed(transform: ZoomTransform, isByWriter: boolean): void {
    this.transform = transform
    if (!isByWriter) return
    this.isFitted = false
    this.requestFrame()
  }

  fit(): void {
    this.isFitted = true
    this.requestFrame()
  }

  setFocus(key: string | undefined): void {
    this.focusKey = key
    // Clearing the focus keeps the last key, so `frame` can still find the node to fade out.
    this.fadingKey = key ?? this.fadingKey
    this.requestFrame()
  }

  /** The node under a point of the view. */
  nodeAt({ x, y }: Point): PlacedNode | undefined {
    const { transform, layout } = this
    const point = { x: transform.invertX(x), y: transform.invertY(y) }
    // The reach is 3 pixels of the view at any zoom: at scale 0.1 that is 30 units of the graph.
    return layout && findNodeAt(layout, point, 3 / transform.k)
  }

  /** Pins a node under a point of the view; its neighbours follow by their links. */
  drag(key: string, point: Point): void {
    // Looked up by key on each call, because `show` may have replaced the layout and its nodes
    // since the last one.
    this.dragged = this.layout?.byKey.get(key)
    if (!this.dragged) return
    const [x, y] = this.transform.invert([point.x, point.y])
    Object.assign(this.dragged, { x, y, fx: x, fy: y })
    this.isFitted = false
    // With target and heat equal, the simulation stays at 0.2 and frames keep coming until
    // `release` lets it cool.
    this.layout?.simulation.alphaTarget(DRAG_HEAT).alpha(DRAG_HEAT)
    this.requestFrame()
  }

  release(): void {
    if (this.dragged) Object.assign(this.dragged, { fx: null, fy: null })
    this.dragged = undefined
    this.layout?.simulation.alphaTarget(0)
  }

  /** What is on screen now. */
  frame(): Frame | undefined {
    const { scene, content, transform, emphasis, fontFamily, pictureOf } = this
    // A node that has left the layout gives no focus, and then no emphasis either, or the whole
    // graph would be dimmed around nothing.
    const focus =
      emphasis > 0 && this.fadingKey ? this.layout?.byKey.get(this.fadingKey) : undefined
    const shown = { transform, focus, emphasis: focus ? emphasis : 0, fontFamily, pictureOf }
    return scene && content && { scene, view: content.view, ...shown }
  }

  stop(): void {
    cancelAnimationFrame(this.request)
    // Without this reset `requestFrame` would take the cancelled frame for a pending one and never
    // ask again.
    this.request = 0
  }

  private layOut({ story, settings, view }: StageContent): StoryLayout {
    const previous = this.layout?.byKey ?? new Map()
    const layout = createStoryLayout(story, settings, view, previous)
    // If no node is new, a mild reheat is enough. A new one leaves the simulation at its full
    // initial heat, so that it can find its place.
    const isKnown = layout.nodes.every(({ key }) => previous.has(key))
    if (isKnown) layout.simulation.alpha(REHEAT)
    if (previous.size === 0) simulate(layout, HEAD_START_MS)
    return layout
  }

  private requestFrame(): void {
    if (this.request) return
    // Taken at the request, not at the last paint, so a fade that starts after a long rest does
    // not jump to its end.
    this.lastFrameAt = performance.now()
    this.request = requestAnimationFrame(() => this.step())
  }

  private step(): void {
    // Cleared first, so that a request made during this step is not ignored.
    this.request = 0
    const { layout, content } = this
    if (!layout || !content) return
    const showsSteps = content.isAnimated || this.dragged !== undefined
    // A budget of 0 still gives one tick, which makes one visible step a frame. Otherwise ticks
    // run in slices of 10 ms and nothing is painted until the layout rests.
    const isMoving = simulate(layout, showsSteps ? 0 : SLICE_MS)
    const goal = this.focusKey ? 1 : 0
    const fade = content.isAnimated ? (performance.now() - this.lastFrameAt) / FOCUS_FADE_MS : 1
    // Moves towards the goal by at most `fade`: from 0.5 towards 0, a frame of 16 ms gives 0.34.
    this.emphasis = clamp(goal, this.emphasis - fade, this.emphasis + fade)
    if (this.isFitted && layout.nodes.length > 0)
      this.setZoom(fitGraphTransform(layout, content.view))
    if (showsSteps || !isMoving) this.paint()
    this.element.setAttribute('aria-busy', String(isMoving))
    if (isMoving || this.emphasis !== goal) this.requestFrame()
  }

  private paint(): void {
    const { element } = this
    const frame = this.frame()
    const canvas = element.getContext('2d')
    if (!frame || !canvas) return
    const width = Math.round(frame.view.width * devicePixelRatio)
    const height = Math.round(frame.view.height * devicePixelRatio)
    // Setting either side of a canvas wipes it and resets its state, even to the same value, so
    // this happens only on a real change.
    if (element.width !== width || element.height !== height)
      Object.assign(element, { width, height })
    canvas.clearRect(0, 0, width, height)
    drawGraphCanvas(canvas, frame, devicePixelRatio)
  }

  /**
   * An arrow function, since `frame` hands it on without its object.
   */
  private readonly pictureOf = (url: string): HTMLImageElement | undefined => {
    let picture = this.pictures.get(url)
    if (!picture) {
      // Stored before it has loaded, so later frames do not request the same URL again; loading
      // asks for a frame that shows it.
      picture = Object.assign(new Image(), { src: url, onload: () => this.requestFrame() })
      this.pictures.set(url, picture)
    }
    // A picture that failed to load is complete too, but has no width.
    return picture.complete && picture.naturalWidth > 0 ? picture : undefined
  }
}

/**
 * Any setting not named here causes a new layout. `showImages` is left out because pictures
 * enlarge their nodes.
 */
const LOOK_ONLY: readonly string[] = [
  'showAllLabels',
  'showArrows',
  'linkThickness',
  'nodeBorderRadius',
  'animate',
] satisfies (keyof GraphSettings)[]

/**
 * Story and view are compared by identity, so an equal but new object also causes a new layout.
 */
function movesNodes(before: StageContent, now: StageContent): boolean {
  const fields = Object.keys(now.settings) as (keyof GraphSettings)[]
  return (
    before.story !== now.story ||
    before.view !== now.view ||
    fields.some(
      field => !LOOK_ONLY.includes(field) && before.settings[field] !== now.settings[field],
    )
  )
}

/** Ticks once, and on until the time is used up. Returns whether the layout still moves. */
function simulate({ simulation }: StoryLayout, budgetMs: number): boolean {
  const isMoving = () => simulation.alpha() >= simulation.alphaMin()
  const end = performance.now() + budgetMs
  // A layout at rest gets no tick at all, whatever the budget.
  while (isMoving()) {
    simulation.tick()
    if (performance.now() >= end) break
  }
  return isMoving()
}

function fitGraphTransform({ nodes }: StoryLayout, view: Size): ZoomTransform {
  const boxes = nodes.map(node =>
    boxAround(node, { width: 2 * node.radius, height: 2 * node.radius }),
  )
  return fitTransform(boundsOf(boxes), view, { margin: FIT_MARGIN, minScale: MIN_SCALE })
}
