/*
 * Lays out whole towns and castles from the buildings that a `style` supplies. `town` scatters
 * places over a flat ellipse, turns each into a tree, a tall or a low building, sorts them from
 * back to front and passes them through `enclosed`, which may put a wall around them. `castle`
 * stacks its layers in a fixed order, from the back towers to the gate.
 */
import { between, pick, spread } from '../pen/chance.mjs'
import { at, pair, wash } from '../pen/marks.mjs'
import { oval, scatter } from '../pen/outlines.mjs'
import { gate } from './facades.mjs'
import { house } from './houses.mjs'
import { pond } from './scenery.mjs'
import { tower } from './towers.mjs'
import { palisade, ringWall, wall } from './walls.mjs'

/**
 * `count` buildings of one style around a `landmark`. `tall` and `trees` are shares of the count;
 * `walls` is 'stone' or 'wood'; `front` is drawn last, at the town's front edge.
 */
export function town(
  style,
  count,
  { landmark, walls, tall = 0.18, trees = 0.15, isFlooded, front } = {},
) {
  // The root keeps the density steady, since the area grows with the square of the radius. A
  // landmark counts as three more buildings: 13 of them and a landmark give 14 + 4 * 28 = 126.
  const rx = 14 + Math.sqrt(count + (landmark ? 3 : 0)) * 28
  const ry = rx * 0.52
  // Trees are added to `count`, so their share of all places is smaller than `trees`: 0.15 becomes
  // about 0.13.
  const treeShare = trees / (1 + trees)
  const landmarkY = -ry * 0.3
  // Keeps an ellipse of 62 by 30 around the landmark empty.
  const isFree = (x, y) => !landmark || Math.hypot(x / 62, (y - landmarkY) / 30) > 1
  const places = scatter(Math.round(count * (1 + trees)), rx, ry, 39, isFree)
  // trees and tall buildings are dealt out evenly: chance would leave some towns without any
  const pieces = places.map(([x, y], i) => {
    // True whenever the running total passes a whole number. With the default share that is at
    // places 0, 7 and 15.
    const isTree = Math.ceil((i + 1) * treeShare) > Math.ceil(i * treeShare)
    const hidesLandmark = landmark && Math.abs(x) < 70
    // Tall buildings stay out of the front and of the landmark's column. The multiples of 0.618
    // spread the rest: with tall 0.18 the limit is 0.27, which places 2, 7 and 10 meet first. A
    // tree takes precedence.
    const isTall = y < ry * 0.35 && !hidesLandmark && (i * 0.618 + 0.9) % 1 < tall * 1.5
    const drawing = isTree ? at(0, 0, style.tree(), 0.85) : isTall ? style.tall() : style.low()
    return { y, drawing: at(x - 5, y, drawing) }
  })
  // The landmark joins before the sort, so buildings further down the picture are painted over it.
  if (landmark) pieces.push({ y: landmarkY, drawing: at(0, landmarkY, landmark) })
  const buildings = pieces.sort((a, b) => a.y - b.y).map(({ drawing }) => drawing)
  const shadows = wash(
    places.map(([x, y]) => oval(x + 4, y - 2, 36, 12)),
    '#2b241c22',
  )
  // A pond takes the place of the shadows and reaches beyond any wall. Shadows are left out inside
  // walls, whose own sand would cover them.
  const ground = isFlooded ? pond(rx + 44, ry + 24) : shadows
  return [
    style.tint,
    (isFlooded || !walls) && ground,
    enclosed(style, walls, rx + 30, ry + 20, buildings),
    at(0, ry + (walls ? 26 : 18), front),
  ]
}

function enclosed(style, walls, rx, ry, buildings) {
  if (walls === 'wood') return palisade(rx - 4, ry - 4, buildings)
  if (walls !== 'stone') return buildings
  // Passed as a function so that each corner gets a height of its own.
  const drawTower = () => tower(23, between(40, 46), style.cap, { wall: style.wall })
  return ringWall(rx, ry, buildings, { fill: style.wall, corners: rx > 160 ? 10 : 8, drawTower })
}

/** A keep with `towers` behind it and a gated curtain wall in front. */
export function castle(
  style,
  { towers = 3, h = 130, cap = style.cap, tallCap = cap, keep, w = 170 } = {},
) {
  const masonry = { wall: style.wall }
  const back = spread(towers, -w * 0.33, w * 0.33, x => {
    // Height falls off towards the sides: at 0.33 of `w` it is about 0.64 of `h`, before the
    // random tenth either way.
    const height = h * (1 - (Math.abs(x) / w) * 1.1) * between(0.9, 1.1)
    return { x, drawing: at(x, -22, tower(between(26, 33), height, tallCap, masonry)) }
  })
  // Middle towers come first, so the outer, lower ones overlap them. The keep, curtain wall,
  // corner towers and gate follow, each layer in front of the last.
  return [
    style.tint,
    back.sort((a, b) => Math.abs(a.x) - Math.abs(b.x)).map(({ drawing }) => drawing),
    at(
      keep ? 0 : -8,
      -14,
      keep ??
        house(w * 0.42, h * 0.55, pick('battlements', 'hip', 'side'), {
          ...masonry,
          skin: 'masonry',
        }),
    ),
    wall(w, 38, style.wall),
    pair(w / 2, 3, () => tower(32, 60, cap, masonry)),
    at(0, 5, [wall(46, 50, style.wall), gate(22, 32)]),
  ]
}
