/*
 * Builds the gestures that move, scale, rotate and select what is already on the map. `dragging`
 * turns a function from pointer position to edit into a gesture, and `draggingOnMap` adds that
 * positions off the map change nothing. Most edits are worked out from the element as it was at
 * the press and the pointer's present position, so rounding or clamping in one move does not carry
 * over into the next. The marquee differs: it changes marks while moving and the selection on
 * release.
 */
import { clamp } from '@shared/utils/clamp'
import type { RegionName } from '../../drawing/region-names'
import { NOTHING_SELECTED } from '../../editing/tool-state'
import {
  boundsOf,
  boxHolds,
  clampedTo,
  intoFrame,
  isNear,
  middleOf,
  minus,
  type Point,
  plus,
} from '../../geometry/points'
import { STAMP_SCALES } from '../../state/defaults'
import { changeElements, editLayer, type MapEdit, patchElements } from '../../state/layer-edits'
import type { MapPath, MapStamp, MapTextLabel } from '../../state/map-state'
import { unflipped } from '../stamp-handles'
import { DRAG, type Gesture, isOnMap, type Surface } from '../surface'

/**
 * In map pixels, so on screen the reach grows and shrinks with the zoom.
 */
const ROAD_SNAP_REACH = 22

/**
 * `editAt` gets the pointer's position on the map, not the distance since the last move.
 */
const dragging = ({ document }: Surface, editAt: (point: Point) => MapEdit): Gesture => ({
  move: ({ map }) => document.edit(editAt(map), DRAG),
})

/**
 * Off the map the edit returns the state unchanged, so the element waits where the last move on
 * the map left it.
 */
const draggingOnMap = (surface: Surface, editAt: (point: Point) => MapEdit) =>
  dragging(surface, point => (isOnMap(surface, point) ? editAt(point) : state => state))

/** One stamp stays on the map; a group keeps its shape. */
export function moveStamps(surface: Surface, ids: readonly string[], from: Point): Gesture {
  const { layers, canvas } = surface.document.map
  // Positions at the press, by id. Ids without a stamp drop out here, so `starts.size` counts the
  // stamps that really move.
  const starts = new Map(layers.icons.filter(({ id }) => ids.includes(id)).map(s => [s.id, s]))
  return dragging(surface, point =>
    editLayer('icons', stamps =>
      stamps.map(stamp => {
        const start = starts.get(stamp.id)
        if (!start) return stamp
        // Keeps the distance between pointer and centre. A stamp at x 100 grabbed at 110 goes to
        // 140 when the pointer is at 150.
        const position = plus(start, minus(point, from))
        // Clamping the stamps of a group one by one would push them together at the edge.
        return { ...stamp, ...(starts.size === 1 ? clampedTo(position, canvas) : position) }
      }),
    ),
  )
}

/**
 * Compares how far the pointer lies towards the dragged corner now and at the press, in the
 * stamp's own frame. For corner (1, 1), a press at (50, 50) gives 100 and a pointer at (75, 75)
 * gives 150, so scale 1 becomes 1.5 before clamping.
 */
export function scaleStamp(surface: Surface, stamp: MapStamp, corner: Point, from: Point): Gesture {
  const towardsCorner = (point: Point) => {
    const { x, y } = intoFrame(point, unflipped(stamp))
    return x * corner.x + y * corner.y
  }
  return dragging(surface, point => {
    const wanted = (stamp.scale * towardsCorner(point)) / towardsCorner(from)
    // A press at the centre divides by zero, and a pointer beyond the centre gives a negative
    // scale. Both fall back to the scale at the press.
    const scale = Number.isFinite(wanted) && wanted > 0 ? wanted : stamp.scale
    return patchElements('icons', [stamp.id], {
      scale: clamp(scale, STAMP_SCALES.min, STAMP_SCALES.max),
    })
  })
}

export function rotateStamp(surface: Surface, stamp: MapStamp, from: Point): Gesture {
  const angleOf = ({ x, y }: Point) => Math.atan2(y - stamp.y, x - stamp.x)
  return dragging(surface, point => {
    const turned = stamp.rotation + angleOf(point) - angleOf(from)
    // Brings the angle back into -π to π, so that it does not grow with each full turn: 4 radians
    // become about -2.28.
    const rotation = Math.atan2(Math.sin(turned), Math.cos(turned))
    return patchElements('icons', [stamp.id], { rotation })
  })
}

/** Selects the stamps whose centres lie in the rectangle. */
export const marquee = ({ document, tools, marks }: Surface, from: Point): Gesture => ({
  move: ({ map }) => marks.set({ marquee: boundsOf([from, map]) }),
  // Measures the rectangle anew, since a release may come without a move before it. An empty
  // rectangle or hidden sprites can leave no stamps, which clears the selection.
  release: ({ map }) => {
    const { layers, display } = document.map
    const box = boundsOf([from, map])
    const stamps = layers.icons.filter(stamp => display.visibility.sprites && boxHolds(box, stamp))
    tools.set({ ...NOTHING_SELECTED, selectedStampIds: stamps.map(({ id }) => id) })
    marks.set({ marquee: null })
  },
})

export const moveLabel = (surface: Surface, label: MapTextLabel, from: Point) =>
  dragging(surface, point =>
    patchElements(
      'text',
      [label.id],
      clampedTo(plus(label, minus(point, from)), surface.document.map.canvas),
    ),
  )

/** An undo during the drag may have taken the node away. */
const withNode = (nodes: readonly Point[], index: number, point: Point) =>
  nodes.map((node, at) => (at === index ? point : node))

/**
 * Curve nodes are stored in the label's own frame, so the pointer is brought into it first.
 */
export const moveLabelNode = (surface: Surface, label: MapTextLabel, index: number) =>
  dragging(surface, point =>
    patchElements('text', [label.id], {
      curve: withNode(label.curve, index, intoFrame(point, label)),
    }),
  )

/** The end of a road snaps to the end of another. */
export function movePathNode(surface: Surface, path: MapPath, index: number): Gesture {
  // Inner nodes of a road and nodes of other paths leave `ends` empty and follow the pointer
  // freely.
  const snaps = path.kind === 'road' && (index === 0 || index === path.points.length - 1)
  const ends = surface.document.map.layers.paths
    .filter(({ id, kind }) => snaps && kind === 'road' && id !== path.id)
    .flatMap(({ points }) => [points.at(-1)!, points[0]!])
  return draggingOnMap(surface, point => {
    // Takes the last end within reach, not the nearest: later roads win, and within a road its
    // first point comes before its last.
    const node = ends.findLast(end => isNear(end, point, ROAD_SNAP_REACH)) ?? point
    return patchElements('paths', [path.id], { points: withNode(path.points, index, node) })
  })
}

/**
 * Reads the region at the time of the edit rather than at the press, so other changes to it during
 * the drag are kept.
 */
export const moveRegionNode = (surface: Surface, id: string, index: number) =>
  draggingOnMap(surface, point =>
    changeElements('regions', [id], region => ({
      ...region,
      points: withNode(region.points, index, point),
    })),
  )

export const moveRegionName = (surface: Surface, name: RegionName, from: Point) =>
  draggingOnMap(surface, point => {
    // The drag starts from the middle of the name as drawn, so a name without a stored position
    // does not jump when it is first moved.
    const { x, y } = plus(middleOf(name), minus(point, from))
    return patchElements('regions', [name.region.id], { labelX: x, labelY: y })
  })
