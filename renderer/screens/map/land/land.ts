import { createContext } from '../drawing/canvases'
import { type Box, boxesMeet, type Size } from '../geometry/points'

export const TILE_SIDE = 256
export const TILE_SIZE: Size = { width: TILE_SIDE, height: TILE_SIDE }

/**
 * The painted land as tiles, row by row; a tile's alpha is the land mask, and open sea has no tile.
 * Tiles never change, so undo steps share all that a stroke did not touch.
 */
export type Land = Size & { readonly tiles: readonly (OffscreenCanvas | undefined)[] }

/** The box of each tile, in the order of `tiles`. */
export function tileBoxes({ width, height }: Size): Box[] {
  const columns = Math.ceil(width / TILE_SIDE)
  return Array.from({ length: columns * Math.ceil(height / TILE_SIDE) }, (_, index) => ({
    x: (index % columns) * TILE_SIDE,
    y: Math.floor(index / columns) * TILE_SIDE,
    ...TILE_SIZE,
  }))
}

export type Dab = { readonly outline: Path2D; readonly bounds: Box }

export type Stroke = {
  readonly dabs: Dab[]
  /** `null` takes land away. */
  readonly fill: string | CanvasPattern | null
}

export function withStroke(land: Land, { dabs, fill }: Stroke): Land {
  const tiles = tileBoxes(land).map((box, index) => {
    const tile = land.tiles[index]
    const touching = dabs.filter(({ bounds }) => boxesMeet(bounds, box))
    if (touching.length === 0 || (!fill && !tile)) return tile
    const context = createContext(TILE_SIZE, true)
    if (tile) context.drawImage(tile, 0, 0)
    context.translate(-box.x, -box.y)
    if (fill) context.fillStyle = fill
    else context.globalCompositeOperation = 'destination-out'
    for (const { outline } of touching) context.fill(outline)
    return context.canvas
  })
  return { ...land, tiles }
}
