/*
 * Keeps a canvas of the whole map up to date tile by tile. An update compares the new tiles and
 * look with the last ones, widens each change by the distance at which land affects its
 * surroundings, and redraws the tiles within it. A tile is painted in layers, rings first, then
 * border, then land, from a mask that includes a margin of neighbouring land.
 */
import { hexToRgba } from '@themes/color/hex'
import { createContext } from '../drawing/canvases'
import { type Box, boxesMeet, grown, type Size, unionOf } from '../geometry/points'
import type { TerrainStyle } from '../state/map-state'
import { borderReach, coastReach, coastRings, type Mask, terrainBorder } from './coast'
import { type Land, TILE_SIDE, TILE_SIZE, tileBoxes } from './land'
import { inSlices } from './time-slices'

/**
 * A string, so that equal settings in different objects count as the same look, and other style
 * fields cause no redraw.
 */
const lookOf = ({ coastline, terrainBorderColor, terrainBorderWidth }: TerrainStyle) =>
  JSON.stringify([coastline, terrainBorderColor, terrainBorderWidth])

/** The land with its coastline and border on one canvas, of which only changed tiles are redrawn. */
export class LandPicture {
  private readonly context
  private readonly boxes: readonly Box[]
  private readonly scratch = createContext(TILE_SIZE, true)
  private tiles: Land['tiles'] = []
  private look = ''
  private reach = 0

  constructor(size: Size) {
    this.context = createContext(size, true)
    this.boxes = tileBoxes(size)
  }

  get canvas(): OffscreenCanvas {
    return this.context.canvas
  }

  /** At once, but without coastline and border: these take seconds on a large map. */
  showPlain({ tiles }: Land): void {
    // Leaves `this.tiles` alone, so the next update still sees these tiles as changed and adds
    // their coast.
    for (const [at, { x, y }] of this.boxes.entries()) {
      const tile = tiles[at]
      if (tile) this.context.drawImage(tile, x, y)
    }
  }

  /** Resolves with the area that changed, if any. Wait for one update before starting the next. */
  async update({ tiles }: Land, style: TerrainStyle): Promise<Box | undefined> {
    const look = lookOf(style)
    // The border counts twice because `terrainBorder` skips a frame of its own reach: for a width
    // of 3, land up to 3 pixels outside the tile matters, and 3 more must surround it.
    const reach = Math.max(coastReach(style.coastline), 2 * borderReach(style.terrainBorderWidth))
    const changed = this.boxes
      .filter((_, at) => tiles[at] !== this.tiles[at] || (look !== this.look && tiles[at]))
      .map(box => grown(box, Math.max(reach, this.reach)))
    const stale = this.boxes.filter(box => changed.some(area => boxesMeet(area, box)))
    // `drawTile` reads these fields, so a second update begun before the last tile is drawn would
    // change them under it.
    this.tiles = tiles
    this.look = look
    this.reach = reach
    await inSlices(stale, box => this.drawTile(box, style))
    return stale.length > 0 ? unionOf(stale) : undefined
  }

  private drawTile(box: Box, style: TerrainStyle): void {
    const { context } = this
    context.clearRect(box.x, box.y, box.width, box.height)
    const mask = this.maskAround(box)
    if (mask) {
      this.drawInColor(coastRings(mask, style.coastline), style.coastline.color, box)
      this.drawInColor(terrainBorder(mask, style.terrainBorderWidth), style.terrainBorderColor, box)
    }
    const tile = this.tiles[this.boxes.indexOf(box)]
    if (tile) context.drawImage(tile, box.x, box.y)
  }

  /** The mask of a tile and of a margin around it; nothing where no coast can show. */
  private maskAround(box: Box): Mask | undefined {
    const own = this.tiles[this.boxes.indexOf(box)]
    // Rings are not drawn on full land, and the border would be hidden under it.
    if (own && isSolid(own)) return undefined
    const area = grown(box, this.reach)
    const around = this.boxes.flatMap((other, at) => {
      const tile = this.tiles[at]
      return tile && boxesMeet(other, area) ? { tile, ...other } : []
    })
    if (around.length === 0) return undefined
    const context = createContext(area, true)
    for (const { tile, x, y } of around) context.drawImage(tile, x - area.x, y - area.y)
    const { data } = context.getImageData(0, 0, area.width, area.height)
    const alpha = new Float32Array(area.width * area.height)
    for (let at = 0; at < alpha.length; at++) alpha[at] = data[4 * at + 3]! / 255
    return alpha.some(value => value > 0) ? { side: area.width, alpha } : undefined
  }

  /** `opacity` includes the margin. */
  private drawInColor(opacity: Float32Array, color: string, box: Box): void {
    const { r, g, b, a } = hexToRgba(color)!
    const image = new ImageData(TILE_SIDE, TILE_SIDE)
    const { data } = image
    // The mask is wider than the tile: with a reach of 10 it is 276 a side, and the tile begins at
    // 10 × 276 + 10 = 2770.
    const side = TILE_SIDE + 2 * this.reach
    for (let y = 0, at = 0; y < TILE_SIDE; y++) {
      const row = (y + this.reach) * side + this.reach
      for (let x = 0; x < TILE_SIDE; x++) {
        data[at++] = r
        data[at++] = g
        data[at++] = b
        data[at++] = 255 * a * opacity[row + x]!
      }
    }
    // `putImageData` overwrites instead of blending, so the border would erase the rings if it
    // went straight to the main canvas.
    this.scratch.putImageData(image, 0, 0)
    this.context.drawImage(this.scratch.canvas, box.x, box.y)
  }
}

function isSolid(tile: OffscreenCanvas): boolean {
  const { data } = tile.getContext('2d')!.getImageData(0, 0, TILE_SIDE, TILE_SIDE)
  for (let at = 3; at < data.length; at += 4) if (data[at]! < 255) return false
  return true
}
