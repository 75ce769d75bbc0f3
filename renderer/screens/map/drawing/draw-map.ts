import type { Box, Size } from '../geometry/points'
import type { MapEditorState } from '../state/map-state'
import { type Context, isolated } from './canvases'
import { drawMapPath } from './draw-paths'
import { drawMapRegion, type RegionFocus } from './draw-regions'
import { drawMapStamps } from './draw-stamps'
import { drawMapText } from './draw-text'
import type { SpritePictures } from './sprite-pictures'

type Scene = {
  readonly state: MapEditorState
  readonly baseImage: HTMLImageElement | undefined
  readonly land: OffscreenCanvas | undefined
  readonly sprites: SpritePictures
  /** What has to be drawn, in map pixels. */
  readonly area: Box
  readonly regionFocus?: RegionFocus
}

/** All layers but the pins and the names of regions, in map pixels under the caller's transform. For screen and export alike. */
export function drawMap(
  context: Context,
  { state, baseImage, land, sprites, area, regionFocus }: Scene,
): void {
  const { canvas, layers } = state
  const { visibility, regionsAboveSprites } = state.display
  const drawRegions = () => {
    for (const region of layers.regions) drawMapRegion(context, region, regionFocus)
  }
  isolated(context, () => {
    context.beginPath()
    context.rect(0, 0, canvas.width, canvas.height)
    context.clip()
    for (const color of [canvas.background, 'rgba(255,255,255,0.03)']) {
      context.fillStyle = color
      context.fillRect(0, 0, canvas.width, canvas.height)
    }
    if (baseImage) drawBaseImage(context, baseImage, canvas)
    if (land && visibility.landmass) drawLand(context, land)
    for (const path of layers.paths) drawMapPath(context, path)
    if (visibility.regions && !regionsAboveSprites) drawRegions()
    if (visibility.sprites) drawMapStamps(context, layers.icons, sprites, area)
    if (visibility.text) for (const label of layers.text) drawMapText(context, label)
    if (visibility.regions && regionsAboveSprites) drawRegions()
  })
}

/** All of it, as large as the map allows. */
function drawBaseImage(context: Context, image: HTMLImageElement, map: Size): void {
  const { naturalWidth, naturalHeight } = image
  const scale = Math.min(map.width / naturalWidth, map.height / naturalHeight)
  const [width, height] = [naturalWidth * scale, naturalHeight * scale]
  context.drawImage(image, (map.width - width) / 2, (map.height - height) / 2, width, height)
}

function drawLand(context: Context, land: OffscreenCanvas): void {
  isolated(context, () => {
    // Far out, the default quality breaks up the thin border.
    context.imageSmoothingQuality = context.getTransform().a < 0.5 ? 'medium' : 'low'
    context.drawImage(land, 0, 0)
  })
}
