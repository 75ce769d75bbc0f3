import { createContext, loadImage } from '../drawing/canvases'
import type { Box } from '../geometry/points'
import { PLAIN_LAND_COLOR } from '../state/defaults'
import type { MapEditorState } from '../state/map-state'
import { type Land, TILE_SIDE, TILE_SIZE, tileBoxes } from './land'
import { inSlices } from './time-slices'

/** Rejects when a stored image cannot be read: painting on would then store the stroke alone. */
export async function loadLand({ canvas, layers }: MapEditorState): Promise<Land> {
  const { width, height } = canvas
  if (!layers.landMask) return { width, height, tiles: [] }
  const [mask, colors] = await Promise.all([
    decode(layers.landMask),
    layers.landColorMap ? decode(layers.landColorMap) : undefined,
  ])

  const cutTile = ({ x, y }: Box) => {
    const context = createContext(TILE_SIZE, true)
    context.drawImage(mask, -x, -y, width, height)
    const { data } = context.getImageData(0, 0, TILE_SIDE, TILE_SIDE)
    if (new Uint32Array(data.buffer).every(pixel => pixel === 0)) return undefined
    // Both keep the mask's alpha, or the coast would erode with each load and save.
    context.globalCompositeOperation = 'source-atop'
    context.fillStyle = PLAIN_LAND_COLOR
    context.fillRect(0, 0, TILE_SIDE, TILE_SIDE)
    if (colors) context.drawImage(colors, -x, -y, width, height)
    return context.canvas
  }

  const tiles: Land['tiles'][number][] = []
  await inSlices(tileBoxes(canvas), box => tiles.push(cutTile(box)))
  mask.close()
  colors?.close()
  return { width, height, tiles }
}

const decode = async (url: string) => createImageBitmap(await loadImage(url))
