/*
 * Finds the pin, stamp, label, path or region under a point. Pins are tested in screen pixels; the
 * rest work in map pixels, with `inMapUnits` converting the reaches that should feel the same at
 * any zoom. Stamps, labels, paths and regions are searched from the end of their layer, so a later
 * element wins over an earlier one. Where nodes matter the result carries a `nodeIndex`, which is
 * -1 when the element itself was hit.
 */
import { layoutLabel, lineHeightOf } from '../drawing/text-layout'
import { smoothed } from '../geometry/curves'
import { boxHolds, grown, intoFrame, isNear, type Point } from '../geometry/points'
import { nearestOnPolyline, polygonHolds } from '../geometry/polygons'
import { toScreen } from '../geometry/view'
import type { MapTextLabel } from '../state/map-state'
import { stampHolds } from './stamp-handles'
import { markersOf, regionNamesOf, type Surface } from './surface'

// Reaches in screen pixels
const NODE_REACH = 9
/**
 * Compared on screen without conversion, unlike the other reaches.
 */
const PIN_REACH = 12
const GLYPH_REACH = 8
const REGION_NAME_REACH = 6

/**
 * At zoom 2, a reach of 9 screen pixels is 4.5 map pixels.
 */
const inMapUnits = ({ document }: Surface, pixels: number) => pixels / document.map.view.zoom

/** -1 for none. */
export const nodeAt = (surface: Surface, nodes: readonly Point[], point: Point) =>
  nodes.findIndex(node => isNear(node, point, inMapUnits(surface, NODE_REACH)))

export const hitTestPin = (surface: Surface, screen: Point) =>
  markersOf(surface).find(marker =>
    isNear(toScreen(marker, surface.document.map.view), screen, PIN_REACH),
  )?.pin

export function hitTestStamp({ document, sprites }: Surface, point: Point) {
  const { layers, display } = document.map
  if (!display.visibility.sprites) return undefined
  return layers.icons.findLast(stamp => stampHolds(point, stamp, sprites.sizeOf(stamp)))
}

export function hitTestTextLabel(surface: Surface, point: Point) {
  const { layers, display } = surface.document.map
  if (!display.visibility.text) return undefined
  for (const label of layers.text.toReversed()) {
    // The curve and the glyphs are laid out in the label's frame, so one conversion serves both
    // tests.
    const local = intoFrame(point, label)
    const nodeIndex = nodeAt(surface, label.curve, local)
    if (nodeIndex >= 0 || isOnGlyph(surface, label, local)) return { label, nodeIndex }
  }
}

function isOnGlyph(surface: Surface, label: MapTextLabel, local: Point): boolean {
  const reach = inMapUnits(surface, GLYPH_REACH)
  return layoutLabel(surface.measurer, label).some(glyph => {
    // Tests each glyph in its own turned frame, so that text along a curve is hit along the curve
    // and not in one large box. At zoom 2, a glyph 20 wide is hit up to 10 + 4 from its middle.
    const { x, y } = intoFrame(local, { ...glyph, rotation: glyph.angle })
    return Math.abs(x) <= glyph.width / 2 + reach && Math.abs(y) <= lineHeightOf(label) / 2 + reach
  })
}

export function hitTestPath(surface: Surface, point: Point) {
  for (const path of surface.document.map.layers.paths.toReversed()) {
    const nodeIndex = nodeAt(surface, path.points, point)
    // The line is tested along its smoothed course, the nodes at their stored points.
    const { distance } = nearestOnPolyline(smoothed(path.points), point)
    const isOnLine = distance <= path.width + inMapUnits(surface, NODE_REACH)
    if (nodeIndex >= 0 || isOnLine) return { path, nodeIndex }
  }
}

export function hitTestRegion(surface: Surface, point: Point) {
  const { layers, display } = surface.document.map
  if (!display.visibility.regions) return undefined
  const { regionNodeEditing } = surface.tools.get()
  const reach = inMapUnits(surface, REGION_NAME_REACH)
  // Looked up before the loop, but it counts when its own region's turn comes: a later region that
  // holds the point wins over the name.
  const name = regionNamesOf(surface).find(box => boxHolds(grown(box, reach), point))
  for (const region of layers.regions.toReversed()) {
    // Outside node editing the nodes are not tested, so a press near one counts as a press on the
    // region.
    const nodeIndex = regionNodeEditing ? nodeAt(surface, region.points, point) : -1
    const hitName = name?.region.id === region.id ? name : undefined
    if (nodeIndex >= 0 || hitName || polygonHolds(region.points, point)) {
      return { region, nodeIndex, name: hitName }
    }
  }
}
