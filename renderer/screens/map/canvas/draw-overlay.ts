/*
 * Draws the marks that lie over the map: the unfinished road or region, the selection and the
 * pins, each read from the surface's stores without changing them. `drawOverlay` hands one pen to
 * its helpers. Its context counts in map pixels, so widths and radii are multiplied by `pixel` to
 * look the same at any zoom. `drawDabs` stands apart: `drawOverlay` does not call it, and it
 * paints the outlines of a stroke in map pixels on the context it is given.
 */
import { hexWithAlpha } from '@themes/color/hex'
import { type Context, isolated, pathThrough } from '../drawing/canvases'
import { drawMapPath } from '../drawing/draw-paths'
import { drawPinMarker, type PinMarker } from '../drawing/draw-pins'
import { smoothed } from '../geometry/curves'
import { between, outOfFrame, type Point } from '../geometry/points'
import type { Dab, Stroke } from '../land/land'
import { REGION_DEFAULTS } from '../state/defaults'
import { byId } from '../state/layer-edits'
import type { MapEditorState, MapStamp } from '../state/map-state'
import { roadDraftPoints, roadWidthOf } from './gestures/placing'
import { stampHandles, unflipped } from './stamp-handles'
import type { Surface } from './surface'

/** Not a colour of the theme: it has to show on the writer's sea and land. */
const SELECTION_COLOR = '#2563eb'

/** A context set to map pixels; `pixel` is the size of a screen pixel in them. */
type Pen = { readonly context: Context; readonly pixel: number }

/** Drafts, pins and selection marks: what keeps its size on screen, or changes with every move. */
export function drawOverlay(pen: Pen, surface: Surface, markers: readonly PinMarker[]): void {
  // The order is the stacking order: pins come last, so they cover drafts and selection marks.
  drawRoadDraft(pen, surface)
  drawRegionDraft(pen, surface)
  drawSelection(pen, surface)
  for (const marker of markers) drawPin(pen, marker, surface.tools.get().selectedPinId)
}

/**
 * The clip keeps a dab that reaches over the edge from painting beside the map. A stroke without a
 * fill takes the background colour of the canvas.
 */
export function drawDabs(
  context: Context,
  { canvas }: MapEditorState,
  fill: Stroke['fill'],
  dabs: readonly Dab[],
): void {
  isolated(context, () => {
    context.beginPath()
    context.rect(0, 0, canvas.width, canvas.height)
    context.clip()
    context.fillStyle = fill ?? canvas.background
    for (const { outline } of dabs) context.fill(outline)
  })
}

/**
 * Draws just the stretch from the last point to the pointer: from the second point on, the earlier
 * ones are a path in the document. Without a pointer both ends are the last point. The width comes
 * from `roadWidthOf`, as when the point is stored: a brush size of 40 gives 4.
 */
function drawRoadDraft(pen: Pen, surface: Surface): void {
  const last = roadDraftPoints(surface).at(-1)
  if (!last) return
  const { roadStyle, brushSize } = surface.settings.get()
  const points = [last, surface.marks.get().draftPoint ?? last]
  drawMapPath(pen.context, { ...roadStyle, width: roadWidthOf(brushSize), points })
  drawNodes(pen, [last])
}

function drawRegionDraft({ context, pixel }: Pen, { tools, marks }: Surface): void {
  const { regionDraftPoints: nodes, regionDraftColor: color } = tools.get()
  const { draftPoint } = marks.get()
  if (nodes.length === 0) return
  // The pointer counts as one more node. Filling closes the shape by itself, while the dotted line
  // stays open between the last node and the first.
  const line = pathThrough(draftPoint ? [...nodes, draftPoint] : nodes)
  isolated(context, () => {
    context.fillStyle = hexWithAlpha(color, REGION_DEFAULTS.opacity)!
    context.fill(line)
    context.strokeStyle = color
    // 2.6 screen pixels, but at least 1.2 map pixels. At `pixel` 1 the line is 2.6 wide; at 0.25
    // it would be 0.65, so 1.2 is used.
    context.lineWidth = Math.max(1.2, 2.6 * pixel)
    context.lineCap = 'round'
    // Dashes of length zero show as dots because of the round caps; with butt caps nothing would
    // show.
    context.setLineDash([0, Math.max(5, 8 * pixel)])
    context.stroke(line)
  })
  drawNodes({ context, pixel }, nodes, { radius: 7, fill: color, edge: 'rgba(17,24,39,0.92)' })
}

function drawSelection(pen: Pen, surface: Surface): void {
  const { layers } = surface.document.map
  const tools = surface.tools.get()
  const stampIds = new Set(tools.selectedStampIds)
  // The handles show for a single stamp, the same condition under which `handleAt` lets them be
  // grabbed.
  for (const stamp of layers.icons.filter(({ id }) => stampIds.has(id))) {
    drawStampFrame(pen, surface, stamp, stampIds.size === 1)
  }
  const label = byId(layers.text, tools.selectedTextId)
  // The curve is stored in the label's own frame and is brought into map coordinates here. The
  // line is smoothed, but the nodes stay where they are stored.
  const curve = label?.curve.map(node => outOfFrame(node, label)) ?? []
  drawLine(pen, smoothed(curve))
  drawNodes(pen, curve)
  drawNodes(pen, byId(layers.paths, tools.selectedPathId)?.points ?? [])
  const outline = byId(layers.regions, tools.selectedRegionId)?.points ?? []
  drawLine(pen, outline, true)
  if (tools.regionNodeEditing) drawNodes(pen, outline)

  const { marquee } = surface.marks.get()
  if (!marquee) return
  const { context } = pen
  context.fillStyle = hexWithAlpha(SELECTION_COLOR, 0.1)!
  context.fillRect(marquee.x, marquee.y, marquee.width, marquee.height)
  // The outline's colour and width are those left by the calls above. `drawLine` for the region
  // runs even when none is selected, so they are set by now.
  context.strokeRect(marquee.x, marquee.y, marquee.width, marquee.height)
}

function drawStampFrame(pen: Pen, { sprites }: Surface, stamp: MapStamp, hasHandles: boolean) {
  // `1 / pen.pixel` is the number of screen pixels to a map pixel, the zoom that the handles are
  // laid out for.
  const handles = stampHandles(sprites.sizeOf(stamp), 1 / pen.pixel)
  const corners = handles.corners.map(corner => outOfFrame(corner, unflipped(stamp)))
  drawLine(pen, corners, true)
  if (!hasHandles) return
  const rotate = outOfFrame(handles.rotate, unflipped(stamp))
  // The stem runs from the middle of the edge between the first two corners to the rotation
  // handle.
  drawLine(pen, [between(corners[0]!, corners[1]!, 0.5), rotate])
  drawNodes(pen, [...corners, rotate])
}

function drawLine({ context, pixel }: Pen, points: readonly Point[], isClosed = false): void {
  context.strokeStyle = SELECTION_COLOR
  context.lineWidth = 1.25 * pixel
  context.stroke(pathThrough(points, isClosed))
}

/**
 * The radius is in screen pixels; `drawNodes` converts it.
 */
const HANDLE = { radius: 4.5, fill: '#ffffff', edge: SELECTION_COLOR }

function drawNodes({ context, pixel }: Pen, nodes: readonly Point[], look = HANDLE): void {
  context.fillStyle = look.fill
  context.strokeStyle = look.edge
  context.lineWidth = 1.4 * pixel
  for (const { x, y } of nodes) {
    // A new path for each node, or each fill and stroke would repeat the earlier circles. The edge
    // is stroked after the fill, which would otherwise cover its inner half.
    context.beginPath()
    context.arc(x, y, look.radius * pixel, 0, 2 * Math.PI)
    context.fill()
    context.stroke()
  }
}

/**
 * The halo of the selected pin is drawn first, so that it lies behind the marker.
 */
function drawPin(pen: Pen, marker: PinMarker, selectedId: number | null): void {
  const { context, pixel } = pen
  if (marker.pin.id === selectedId)
    drawNodes(pen, [marker], { ...HANDLE, radius: 15, fill: '#fff8' })
  drawPinMarker(context, marker, pixel)
}
