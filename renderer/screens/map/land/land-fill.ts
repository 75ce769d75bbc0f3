import { type LandTexture, landTextureUrls } from '@pages/features/maps/land-textures'
import { createContext, loadImage } from '../drawing/canvases'

export const LAND_TEXTURES = Object.keys(landTextureUrls) as LandTexture[]

const patterns = new Map<string, CanvasPattern>()
let loading: Promise<unknown> | undefined

/** Never rejects: the brush refuses a texture that did not load. */
export function loadLandTextures(): Promise<unknown> {
  loading ??= Promise.allSettled(
    LAND_TEXTURES.map(async name => {
      const image = await createImageBitmap(await loadImage(landTextureUrls[name]))
      patterns.set(name, createContext({ width: 1, height: 1 }).createPattern(image, 'repeat')!)
    }),
  )
  return loading
}

/** A land fill is a hex colour or the name of a texture. */
export const fillStyleOf = (landFill: string) =>
  landFill.startsWith('#') ? landFill : patterns.get(landFill)
