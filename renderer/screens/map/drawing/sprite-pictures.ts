import { resolvePreviewTints } from '@pages/features/maps/sprites/preview-tints'
import { mapIconCatalogById } from '@pages/features/maps/sprites/sprite-catalog'
import { tintStampImage } from '@pages/features/maps/sprites/tint-stamp-image'
import type { Size } from '../geometry/points'
import { STAMP_SIDE } from '../state/defaults'
import type { MapStamp } from '../state/map-state'
import { createContext, loadImage } from './canvases'

const MAX_TINTED = 80
const SMALLEST_LEVEL = 12

type Picture = HTMLImageElement | HTMLCanvasElement | OffscreenCanvas

const tintKeys = new WeakMap<MapStamp, string>()

function tintKeyOf(stamp: MapStamp): string {
  const key = tintKeys.get(stamp) ?? `${stamp.iconId}\t${JSON.stringify(stamp.tintHexes)}`
  tintKeys.set(stamp, key)
  return key
}

/** The loaded and the recoloured sprites of one canvas or export. */
export class SpritePictures {
  private readonly loads = new Map<string, Promise<unknown>>()
  private readonly images = new Map<string, HTMLImageElement>()
  /** Each recoloured sprite, then its halves, quarters and so on. */
  private readonly tinted = new Map<string, Picture[]>()

  /** Resolves with whether any sprite was new. A sprite that fails to load is left out. */
  async load(iconIds: readonly string[]): Promise<boolean> {
    const missing = [...new Set(iconIds)].filter(id => !this.loads.has(id))
    for (const id of missing) {
      const url = mapIconCatalogById.get(id)?.assetUrl
      const load = url ? loadImage(url).then(image => this.images.set(id, image)) : undefined
      this.loads.set(id, Promise.allSettled([load]))
    }
    await Promise.all(missing.map(id => this.loads.get(id)))
    return missing.length > 0
  }

  /** As drawn. A square while the sprite is not loaded. */
  sizeOf({ iconId, scale }: MapStamp): Size {
    const { naturalWidth: width = 1, naturalHeight: height = 1 } = this.images.get(iconId) ?? {}
    const factor = (STAMP_SIDE * Math.abs(scale)) / Math.max(width, height)
    return { width: width * factor, height: height * factor }
  }

  /** The smallest version that is at least `pixels` wide: scaled down further, thin lines drop out. */
  pictureOf(stamp: MapStamp, pixels: number): Picture | undefined {
    const levels = this.levelsOf(stamp)
    if (!levels) return undefined
    let level = 0
    while (levels[level]!.width >= 2 * Math.max(pixels, SMALLEST_LEVEL)) {
      levels[level + 1] ??= halved(levels[level]!)
      level += 1
    }
    return levels[level]
  }

  /** Drops the recolourings that no stamp uses, once there are many. */
  trim(stamps: readonly MapStamp[]): void {
    if (this.tinted.size <= MAX_TINTED) return
    const used = new Set(stamps.map(tintKeyOf))
    for (const key of this.tinted.keys()) if (!used.has(key)) this.tinted.delete(key)
  }

  private levelsOf(stamp: MapStamp): Picture[] | undefined {
    const key = tintKeyOf(stamp)
    const image = this.images.get(stamp.iconId)
    if (image && !this.tinted.has(key)) this.tinted.set(key, [recolored(image, stamp)])
    return this.tinted.get(key)
  }
}

function recolored(image: HTMLImageElement, { iconId, tintHexes }: MapStamp): Picture {
  const sprite = mapIconCatalogById.get(iconId)!
  if (sprite.chromaKeyGreenTint) {
    return tintStampImage(image, resolvePreviewTints(sprite, { stampTintPreviews: tintHexes }))
  }
  if (!sprite.multiplyTintLineArt || !tintHexes?.green) return image
  const context = createContext(image)
  context.fillStyle = tintHexes.green
  context.fillRect(0, 0, image.width, image.height)
  context.globalCompositeOperation = 'multiply'
  context.drawImage(image, 0, 0)
  return context.canvas
}

function halved(picture: Picture): Picture {
  const [width, height] = [Math.ceil(picture.width / 2), Math.ceil(picture.height / 2)]
  const context = createContext({ width, height })
  context.drawImage(picture, 0, 0, width, height)
  return context.canvas
}
