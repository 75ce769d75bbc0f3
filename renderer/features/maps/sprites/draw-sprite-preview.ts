import { lineArtColor, type PreviewColors, resolvePreviewTints } from './preview-tints'
import type { MapIconDefinition } from './sprite-definition'
import { tintStampImage } from './tint-stamp-image'

interface PreviewOptions extends PreviewColors {
  /** Leaves the previous picture in place until the new one has loaded. */
  readonly keepsPrevious?: boolean
}

/**
 * Loads a sprite and draws it, fitted and centred, into a square canvas. Returns a function that
 * cancels the drawing: call it before the next request for this canvas.
 */
export function drawSpritePreview(
  canvas: HTMLCanvasElement,
  sprite: MapIconDefinition,
  options: PreviewOptions = {},
): () => void {
  const context = canvas.getContext('2d')
  if (!context) return () => {}
  const clear = () => context.clearRect(0, 0, canvas.width, canvas.height)
  if (!options.keepsPrevious) clear()

  const image = new Image()
  image.decoding = 'async'
  image.onerror = clear
  image.onload = () => {
    clear()
    if (image.naturalWidth >= 1 && image.naturalHeight >= 1)
      paint(context, canvas.width, image, sprite, options)
  }
  image.src = sprite.assetUrl
  return () => {
    image.onload = null
    image.onerror = null
  }
}

function paint(
  context: CanvasRenderingContext2D,
  side: number,
  image: HTMLImageElement,
  sprite: MapIconDefinition,
  colors: PreviewColors,
) {
  const scale = side / Math.max(image.naturalWidth, image.naturalHeight)
  const [width, height] = [image.naturalWidth * scale, image.naturalHeight * scale]
  const tints = resolvePreviewTints(sprite, colors)
  const isKeyed = sprite.chromaKeyGreenTint && Object.keys(tints).length > 0
  const fill = !isKeyed && sprite.multiplyTintLineArt && lineArtColor(colors)

  context.save()
  // the default quality drops thin ink lines when it scales down this far
  context.imageSmoothingQuality = 'high'
  if (fill) {
    context.fillStyle = fill
    context.fillRect(0, 0, side, side)
    context.globalCompositeOperation = 'multiply'
  }
  const picture = isKeyed ? tintStampImage(image, tints) : image
  context.drawImage(picture, (side - width) / 2, (side - height) / 2, width, height)
  context.restore()
}
